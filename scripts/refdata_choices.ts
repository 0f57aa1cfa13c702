/** What the raw data doesn't tell and the tables need: what travellers of the home market mean and call things. */

/** The cities offered before anything is typed, in this order. */
export const POPULAR = ['GAU', 'DEL', 'BOM', 'MAA', 'BLR', 'CCU', 'HYD', 'JAI', 'AMD', 'GOI']

/**
 * Airports and cities abroad that a name or its beginning most likely means, the likeliest first. A city's
 * code for all its airports comes before them.
 */
export const WELL_KNOWN = `
  DXB AUH SHJ DOH MCT BAH KWI JED RUH DMM MED SIN BKK DMK KUL HKG CMB KTM DAC MLE DPS HKT
  LON LHR LGW STN LTN LCY PAR CDG ORY FRA MUC AMS ZRH GVA ROM FCO CIA MIL MXP LIN BGY VCE VIE BRU MAD BCN LIS
  ATH IST SAW CPH STO ARN OSL HEL DUB EDI MAN BHX GLA PRG BUD WAW BER DUS HAM NCE LYS OPO MOW SVO DME VKO LED
  NYC JFK LGA EWR CHI ORD MDW WAS IAD DCA BOS PHL ATL MIA MCO DFW IAH HOU DEN LAS LAX SFO SJC SEA SAN PHX DTW
  MSP CLT AUS YTO YYZ YTZ YVR YUL YYC YOW YEG MEX CUN SAO GRU RIO GIG BUE EZE SCL LIM BOG PTY
  SYD MEL BNE PER ADL OOL CNS AKL CHC WLG NAN TYO NRT HND OSA KIX ITM NGO SPK CTS FUK SEL ICN GMP PUS BJS PEK PKX
  SHA PVG CAN SZX CTU TPE MFM MNL CEB JKT CGK SUB HAN SGN DAD CNX USM KBV KTI SAI RGN VTE PEN LGK BKI JHB BWN
  PBH TAS ALA TBS GYD EVN THR IKA TLV AMM BEY CAI ADD NBO MBA DAR EBB KGL JNB CPT DUR MRU SEZ LOS ABV ACC CMN TUN
  ALG TNR ZNZ LHE KHI ISB KBL PKR BWA
`
  .trim()
  .split(/\s+/)

/** Cities by the name on tickets, where the raw table names a suburb, an island or nothing. */
export const CITIES: Record<string, string> = {
  BLR: 'Bengaluru',
  BUP: 'Bathinda',
  CCJ: 'Kozhikode',
  CDP: 'Kadapa',
  CNN: 'Kannur',
  COK: 'Kochi',
  DHM: 'Dharamshala',
  DXN: 'Noida',
  GBI: 'Kalaburagi',
  GOI: 'Goa',
  GOX: 'Goa',
  HBX: 'Hubballi',
  HSS: 'Hisar',
  ISK: 'Nashik',
  IXB: 'Bagdogra',
  IXD: 'Prayagraj',
  IXE: 'Mangaluru',
  IXG: 'Belagavi',
  IXI: 'Lilabari',
  JRG: 'Jharsuguda',
  KQH: 'Kishangarh',
  KUU: 'Kullu',
  LTU: 'Latur',
  MYQ: 'Mysuru',
  NAG: 'Nagpur',
  PNY: 'Puducherry',
  RQY: 'Shivamogga',
  RUP: 'Rupsi',
  TCR: 'Thoothukudi',
  TRV: 'Thiruvananthapuram',
  VDY: 'Vidyanagar',
  WGC: 'Warangal',
  ZER: 'Ziro',

  ACO: 'Cobano',
  BAH: 'Bahrain',
  BEG: 'Belgrade',
  BWA: 'Bhairahawa',
  CEB: 'Cebu',
  CIA: 'Rome',
  DMM: 'Dammam',
  DPS: 'Denpasar-Bali',
  FRA: 'Frankfurt',
  GOA: 'Genoa',
  HER: 'Heraklion',
  JHB: 'Johor Bahru',
  JMK: 'Mykonos',
  JTR: 'Santorini',
  KTI: 'Phnom Penh',
  KWI: 'Kuwait',
  LCA: 'Larnaca',
  LLV: 'Luliang',
  LPA: 'Gran Canaria',
  MLA: 'Malta',
  MRU: 'Mauritius',
  NAP: 'Naples',
  PTY: 'Panama City',
  RHO: 'Rhodes',
  MFM: 'Macau',
  SAI: 'Siem Reap',
  SEZ: 'Mahe',
  SVQ: 'Seville',
  TRN: 'Turin',
  USM: 'Koh Samui',
  VCE: 'Venice',
  YUL: 'Montreal',
  YVR: 'Vancouver',
  ZNZ: 'Zanzibar',
}

/** Closed to travellers, in cities that have another airport. */
export const CLOSED = ['BPM']

/** Other names under which people look for a city. */
export const ALSO_CALLED: Record<string, string> = {
  BDQ: 'Baroda',
  BLR: 'Bangalore',
  BOM: 'Bombay',
  CCJ: 'Calicut',
  CCU: 'Calcutta',
  COK: 'Cochin,Ernakulam',
  DEL: 'Delhi',
  HBX: 'Hubli',
  ISK: 'Nasik',
  IXB: 'Siliguri,Darjeeling',
  IXD: 'Allahabad',
  IXE: 'Mangalore',
  IXG: 'Belgaum',
  IXU: 'Sambhajinagar',
  KUU: 'Manali',
  MAA: 'Madras',
  MYQ: 'Mysore',
  PNY: 'Pondicherry',
  RQY: 'Shimoga',
  TCR: 'Tuticorin',
  TRV: 'Trivandrum',
  TRZ: 'Trichy',
  VNS: 'Banaras,Kashi',
  VTZ: 'Vizag',

  BAH: 'Manama',
  BWA: 'Lumbini',
  DPS: 'Bali',
  KTI: 'Cambodia',
  MED: 'Madinah',
  MFM: 'Macao',
  MLE: 'Maldives',
  RGN: 'Rangoon',
  SEZ: 'Seychelles',
  SGN: 'Saigon',
}

/** Airports' names that are out of date or clumsy. */
export const NAMES: Record<string, string> = {
  BLR: 'Kempegowda International Airport',
  BOM: 'Chhatrapati Shivaji Maharaj International Airport',
  CMB: 'Bandaranaike International Airport',
  DAC: 'Hazrat Shahjalal International Airport',
  GOX: 'Manohar International Airport Mopa',
  HYD: 'Rajiv Gandhi International Airport',
  IXD: 'Prayagraj Airport',
  KUU: 'Kullu Manali Airport',
  LHR: 'Heathrow Airport',
  TRZ: 'Tiruchirappalli International Airport',
  VCE: 'Marco Polo Airport',
}

/** Code, kind, name and whether it also flies abroad. */
export const DOMESTIC_AIRLINES: [code: string, kind: 'FSC' | 'LCC', name: string, abroad: boolean][] = [
  ['AI', 'FSC', 'Air India', true],
  ['UK', 'FSC', 'Vistara', true],
  ['6E', 'LCC', 'IndiGo', true],
  ['IX', 'LCC', 'Air India Express', true],
  ['QP', 'LCC', 'Akasa Air', true],
  ['SG', 'LCC', 'SpiceJet', true],
  ['9I', 'LCC', 'Alliance Air', false],
  ['S5', 'LCC', 'Star Air', false],
  ['IC', 'LCC', 'Fly91', false],
  ['I7', 'LCC', 'IndiaOne Air', false],
  ['S9', 'LCC', 'flybig', false],
]

/** Low-cost airlines abroad; every other one counts as full-service. */
export const LOW_COST = `
  6E IX QP SG G8 I5 FZ G9 3L 3O E5 J9 XY F3 OV 5W AK D7 FD XJ QZ Z2 TR 3K JQ GK SL JT OD IU VJ VZ DD 5J DG
  FR RK U2 EC W6 W4 W9 HV TO VY V7 PC VF EW LS DY D8 BE 9C IJ MM 7C BX LJ RS TW ZE UO IT
  NK F9 G4 B6 WN SY MX Y4 VB G3 JA FO WG F8 QG FA JE
`
  .trim()
  .split(/\s+/)

/** Aircraft that the raw table calls wrongly. */
export const MODELS: Record<string, string> = { 223: 'A220-300' }

/** Codes of nobody's country: no people live there, or the country is gone. */
export const NO_NATION = ['AN', 'AQ', 'BV', 'CS', 'HM', 'UM']
