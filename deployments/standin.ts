/*
 * Describes a made-up agency as one plain object: service addresses under /agency/, one set of
 * retailer ids for each listed country, and the company's details and links. The object is also
 * spread into deployments/every_product.ts, which puts a ProductMenu on top, so a value changed
 * here reaches both deployments.
 */
import type { Deployment } from '../src/shell/deployment'

/**
 * Adds fixed endings to the letters: 'DEIN' gives RetailerID DEIN00001 and SubRetailerID
 * DEIN0000101. The two GoogleMeta ids below follow the same pattern but are written out, so a new
 * ending here does not reach them.
 */
const retailer = (letters: string) => ({
  RetailerID: `${letters}00001`,
  SubRetailerID: `${letters}0000101`,
  OperatorID: '1',
})

/** The stand-in agency that `npm start` and the journeys run beside the client. */
export const deployment: Deployment = {
  Api: '/agency/WebApiServiceV1/',
  PGURL: '/agency/pg/Payment/Initiate',
  CallbackURL: '/agency/pg/Confirmation/GetRazorPayResponse?Refno=',
  PdfApi: '/agency/pdfmaker/api/html2pdf/file',
  AirLineLog: './Content/Images/AirlineLogo/',
  GetSettingsURL: 'https://www.brellavon.example/',
  CompanyId: '77',
  Retailers: {
    IN: retailer('DEIN'),
    ID: retailer('DEID'),
    MY: retailer('DEMY'),
    PH: retailer('DEPH'),
    SG: retailer('DESG'),
    AE: retailer('DEAE'),
  },
  GoogleMetaRetailerID: 'DEGM00001',
  GoogleMetaSubRetailerID: 'DEGM0000101',
  SuperUser: '',
  SuperUserEmail: '',
  AgentLoginUserName: '',
  CompanyDetails: {
    CompanyName: 'Marvoleth Travel Services',
    ContactPerson: 'Customer Care',
    Email: 'help@brellavon.example',
    PhoneNo: '044 4000 0100',
    MobileNo: '98400 00100',
    Member: 'TA-0100',
    Address: '12 Harbour Road, Chennai 600001, India',
    Website: 'https://www.brellavon.example',
  },
  DomainUrls: {},
  CipherKey: 'standin-demo-key',
  DownloadFolder: 'Download',
  StorePage: 'https://store.example/store/apps/details?id=example.brellavon',
  MapFrame: '',
  HelpSite: 'https://help.brellavon.example',
  FeedbackSite: 'https://help.brellavon.example/feedback',
  TagManager: '',
  MarketingScript: '',
  MarketingWorker: '',
  MarketingToken: '',
  ShareLogo: 'https://www.brellavon.example/Content/Images/Primary.png',
}
