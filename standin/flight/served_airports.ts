/** An airport that the stand-in's airlines fly to. */
export interface ServedAirport {
  /**
   * Also the key of the airport in the map below.
   */
  code: string
  /**
   * Two letters; services compare it with "IN" to tell flights at home from those abroad.
   */
  country: string
  /**
   * Degrees, negative south of the equator, as for SYD.
   */
  latitude: number
  /**
   * Degrees, negative west of Greenwich, as for JFK.
   */
  longitude: number
  /** How much traffic it has, 1 to 5. */
  size: number
  /** Minutes ahead of UTC, the same all year. */
  zone: number
  /**
   * Empty where the table has "-"; a flight's terminal is then an empty text.
   */
  terminals: string[]
  city: string
}

/**
 * One airport a line, in the order code, country, latitude, longitude, size, zone, terminals,
 * city. Single spaces part the columns, so a second space in a row would shift all that follow.
 * Terminals are joined by commas without spaces, and the city comes last because its name may hold
 * spaces itself.
 */
const rows = `
DEL IN 28.6 77.1 5 330 T1,T2,T3 Delhi
BOM IN 19.1 72.9 5 330 T1,T2 Mumbai
BLR IN 13.2 77.7 5 330 T1,T2 Bangalore
HYD IN 17.2 78.4 4 330 - Hyderabad
MAA IN 13.0 80.2 4 330 T1,T4 Chennai
CCU IN 22.7 88.4 4 330 - Kolkata
AMD IN 23.1 72.6 3 330 T1,T2 Ahmedabad
PNQ IN 18.6 73.9 3 330 - Pune
GOI IN 15.4 73.8 3 330 - Goa
COK IN 10.2 76.4 3 330 T1,T3 Kochi
TRV IN 8.5 76.9 2 330 T1,T2 Thiruvananthapuram
LKO IN 26.8 80.9 3 330 T3 Lucknow
JAI IN 26.8 75.8 3 330 T2 Jaipur
GAU IN 26.1 91.6 2 330 - Guwahati
BBI IN 20.2 85.8 2 330 T1 Bhubaneswar
IXC IN 30.7 76.8 2 330 - Chandigarh
NAG IN 21.1 79.0 2 330 - Nagpur
IDR IN 22.7 75.8 2 330 - Indore
PAT IN 25.6 85.1 2 330 - Patna
VNS IN 25.5 82.9 2 330 - Varanasi
SXR IN 34.0 74.8 2 330 - Srinagar
IXB IN 26.7 88.3 2 330 - Bagdogra
CJB IN 11.0 77.0 2 330 - Coimbatore
CCJ IN 11.1 76.0 2 330 - Kozhikode
VTZ IN 17.7 83.2 2 330 - Visakhapatnam
ATQ IN 31.7 74.8 2 330 - Amritsar
IXM IN 9.8 78.1 1 330 - Madurai
TRZ IN 10.8 78.7 1 330 - Tiruchirappalli
VGA IN 16.5 80.8 1 330 - Vijayawada
BDQ IN 22.3 73.2 1 330 - Vadodara
STV IN 21.1 72.7 1 330 - Surat
RPR IN 21.2 81.7 1 330 - Raipur
IXR IN 23.3 85.3 1 330 - Ranchi
BHO IN 23.3 77.3 1 330 - Bhopal
UDR IN 24.6 73.9 1 330 - Udaipur
JDH IN 26.3 73.0 1 330 - Jodhpur
DED IN 30.2 78.2 1 330 - Dehradun
IXE IN 13.0 74.9 1 330 - Mangalore
CNN IN 11.9 75.5 1 330 - Kannur
IXZ IN 11.6 92.7 1 330 - Port Blair
IMF IN 24.8 93.9 1 330 - Imphal
IXA IN 23.9 91.2 1 330 - Agartala
IXJ IN 32.7 74.8 1 330 - Jammu
DXB AE 25.3 55.4 5 240 T1,T2,T3 Dubai
AUH AE 24.4 54.7 4 240 TA Abu Dhabi
SHJ AE 25.3 55.5 3 240 - Sharjah
DOH QA 25.3 51.6 4 180 - Doha
MCT OM 23.6 58.3 3 240 - Muscat
BAH BH 26.3 50.6 2 180 - Bahrain
KWI KW 29.2 48.0 3 180 T1,T4 Kuwait
RUH SA 25.0 46.7 3 180 T3 Riyadh
JED SA 21.7 39.2 3 180 T1 Jeddah
SIN SG 1.4 104.0 5 480 T1,T2,T3 Singapore
KUL MY 2.7 101.7 4 480 T1,T2 Kuala Lumpur
BKK TH 13.7 100.7 5 420 - Bangkok
HKT TH 8.1 98.3 2 420 - Phuket
DPS ID -8.7 115.2 3 480 - Denpasar Bali
CGK ID -6.1 106.7 3 420 T3 Jakarta
MNL PH 14.5 121.0 3 480 T1,T3 Manila
SGN VN 10.8 106.7 3 420 T2 Ho Chi Minh City
CMB LK 7.2 79.9 3 330 - Colombo
KTM NP 27.7 85.4 2 345 - Kathmandu
DAC BD 23.8 90.4 2 360 - Dhaka
MLE MV 4.2 73.5 2 300 - Male
HKG HK 22.3 113.9 4 480 T1 Hong Kong
NRT JP 35.8 140.4 3 540 T1,T2 Tokyo
ICN KR 37.5 126.5 3 540 T1,T2 Seoul
SYD AU -33.9 151.2 4 600 T1 Sydney
MEL AU -37.7 144.8 4 600 T2 Melbourne
LHR GB 51.5 -0.5 5 0 T2,T3,T4,T5 London
MAN GB 53.4 -2.3 2 0 T1,T3 Manchester
CDG FR 49.0 2.5 4 60 2A,2E Paris
FRA DE 50.0 8.5 4 60 T1,T2 Frankfurt
AMS NL 52.3 4.8 4 60 - Amsterdam
ZRH CH 47.5 8.5 3 60 - Zurich
IST TR 41.3 28.8 4 180 - Istanbul
JFK US 40.6 -73.8 4 -300 T1,T4,T8 New York
SFO US 37.6 -122.4 3 -480 - San Francisco
ORD US 42.0 -87.9 3 -360 T1,T5 Chicago
YYZ CA 43.7 -79.6 4 -300 T1,T3 Toronto
`

/**
 * The trim is needed: the text begins and ends with a line break, and an empty row would have no
 * terminals to split and throw while the module loads.
 */
export const servedAirports = new Map(
  rows
    .trim()
    .split('\n')
    .map((row): [string, ServedAirport] => {
      // Whatever follows the eighth column is the city: "Ho Chi Minh City" arrives as four words
      // and is joined again below.
      const [code, country, latitude, longitude, size, zone, terminals, ...city] = row.split(' ')
      return [
        code!,
        {
          code: code!,
          country: country!,
          latitude: Number(latitude),
          longitude: Number(longitude),
          size: Number(size),
          zone: Number(zone),
          terminals: terminals === '-' ? [] : terminals!.split(','),
          city: city.join(' '),
        },
      ]
    }),
)

/** Codes that stand for a city with several airports. */
const cities: Record<string, string> = {
  LON: 'LHR',
  PAR: 'CDG',
  NYC: 'JFK',
  CHI: 'ORD',
  YTO: 'YYZ',
  TYO: 'NRT',
  SEL: 'ICN',
  JKT: 'CGK',
}

/** The airport of a code, its own or its city's. */
export const servedAirport = (code: string) => servedAirports.get(cities[code] ?? code)

/**
 * The table has degrees, while the functions of Math take radians.
 */
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Kilometres along the great circle. */
export function distance(from: ServedAirport, to: ServedAirport): number {
  // Only the latitudes are needed one by one; of the longitudes just the difference counts, so it
  // does not matter which airport comes first.
  const [a, b] = [radians(from.latitude), radians(to.latitude)]
  // The spherical law of cosines gives the cosine of the angle between both places, seen from the
  // centre of the earth.
  const cosine =
    Math.sin(a) * Math.sin(b) + Math.cos(a) * Math.cos(b) * Math.cos(radians(from.longitude - to.longitude))
  // Rounding can lift the cosine of two equal places just above 1, where acos gives NaN; the cap
  // makes that 0 km. DXB and SHJ, 0.1 degrees of longitude apart, come out at about 10 km.
  return 6371 * Math.acos(Math.min(1, cosine))
}
