/** What the post knows of a region, by the first digits of its pin codes: state, then city and district by turns. */
const regions: Record<string, [code: string, state: string, city: string, district: string, next: string]> = {
  11: ['DL', 'Delhi', 'New Delhi', 'Central Delhi', 'South Delhi'],
  12: ['HR', 'Haryana', 'Gurugram', 'Gurugram', 'Faridabad'],
  20: ['UP', 'Uttar Pradesh', 'Noida', 'Gautam Buddha Nagar', 'Ghaziabad'],
  22: ['UP', 'Uttar Pradesh', 'Lucknow', 'Lucknow', 'Barabanki'],
  30: ['RJ', 'Rajasthan', 'Jaipur', 'Jaipur', 'Dausa'],
  38: ['GJ', 'Gujarat', 'Ahmedabad', 'Ahmedabad', 'Gandhinagar'],
  40: ['MH', 'Maharashtra', 'Mumbai', 'Mumbai City', 'Mumbai Suburban'],
  41: ['MH', 'Maharashtra', 'Pune', 'Pune', 'Satara'],
  45: ['MP', 'Madhya Pradesh', 'Indore', 'Indore', 'Dewas'],
  50: ['TS', 'Telangana', 'Hyderabad', 'Hyderabad', 'Rangareddy'],
  52: ['AP', 'Andhra Pradesh', 'Vijayawada', 'NTR', 'Guntur'],
  56: ['KA', 'Karnataka', 'Bengaluru', 'Bengaluru Urban', 'Bengaluru Rural'],
  57: ['KA', 'Karnataka', 'Mysuru', 'Mysuru', 'Mandya'],
  60: ['TN', 'Tamil Nadu', 'Chennai', 'Chennai', 'Chengalpattu'],
  64: ['TN', 'Tamil Nadu', 'Coimbatore', 'Coimbatore', 'Tiruppur'],
  68: ['KL', 'Kerala', 'Kochi', 'Ernakulam', 'Alappuzha'],
  70: ['WB', 'West Bengal', 'Kolkata', 'Kolkata', 'Howrah'],
  75: ['OD', 'Odisha', 'Bhubaneswar', 'Khordha', 'Cuttack'],
  78: ['AS', 'Assam', 'Guwahati', 'Kamrup Metropolitan', 'Nalbari'],
  80: ['BR', 'Bihar', 'Patna', 'Patna', 'Vaishali'],
}

/** The areas of a pin code: two in its city, one of them twice, and one in the next district. None for an unknown one. */
export function areasOf(pincode: string) {
  const region = regions[pincode.slice(0, 2)]
  if (!region || pincode === '999999') return []
  const [StateCode, State, city, district, next] = region
  const code = (name: string) => `${StateCode}-${name.toUpperCase().replaceAll(' ', '-')}`
  const row = (area: string, Cityname: string, DistrictName: string, number: number) => ({
    AreaCode: `${pincode}${number}`,
    Areaname: area,
    DistrictCode: code(DistrictName),
    DistrictName,
    CityCode: code(Cityname),
    Cityname,
    StateCode,
    State,
    CountryCode: 'IN',
    CountryName: 'INDIA',
  })
  return [
    row(`${city} Head Post Office`, city, district, 1),
    row('Gandhi Nagar', city, district, 2),
    row('Gandhi Nagar', city, district, 2),
    row('Station Road', `${next} Town`, next, 3),
  ]
}
