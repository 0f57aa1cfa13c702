/** A banner that says what it offers. */
export function picture(text: string): string {
  // The text goes into the drawing as markup, so a caller has to escape any '<' or '&' first. The
  // texts passed in this module contain neither.
  const label = `<text x="24" y="56" font-family="sans-serif" font-size="22" fill="#fff">${text}</text>`
  // The rectangle comes before the label because SVG paints in document order, and a later
  // rectangle would cover the words. The namespace is required for a browser to show the drawing
  // as an image.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 100"><rect width="400" height="100" fill="#1565c0"/>${label}</svg>`
  // Encoding keeps the '#' of the colours from starting a fragment and the '%' of '10% off' from
  // being read as an escape. It also encodes double quotes, so the address can stand inside the
  // src attribute in GULF10's text.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}

/** The agency's promotions, with all that their own screen shows. */
export const offers = [
  {
    PromoName: 'FIRSTFLY',
    PromoShortDesc: 'Flat ₹500 off your first flight',
    BookingPeriod: 'All year',
    TravelPeriod: '--',
    Abouttheoffer:
      '<p>Your first booking with us costs <b>₹500 less</b>, whichever airline you choose.</p><ul><li>Flights within India</li><li>One booking for each traveller</li></ul>',
    Terms:
      '<ol><li>The fare has to be ₹3,000 or more.</li><li>The discount cannot be joined with another offer.</li><li>Of a cancelled booking it is not refunded.</li></ol>',
  },
  {
    PromoName: 'GULF10',
    PromoShortDesc: '10% off flights to the Gulf',
    BookingPeriod: '1 Jan – 31 Mar 2027',
    TravelPeriod: '15 Jan – 30 Sep 2027',
    Abouttheoffer: `<p><img src="${picture('Dubai, Doha, Muscat')}" alt="Dubai, Doha, Muscat"></p>`,
    Terms:
      '<table><tr><th>Route</th><th>Most</th></tr><tr><td>Dubai</td><td>₹1,500</td></tr><tr><td>Doha</td><td>₹1,800</td></tr></table><p>See the <a href="https://www.brellavon.example/gulf">dates left out</a>.</p>',
  },
  {
    PromoName: 'MONSOON',
    PromoShortDesc: '₹300 off every seat in the rains',
    BookingPeriod: '1 Jun – 31 Aug 2027',
    TravelPeriod: '1 Jun – 30 Sep 2027',
    Abouttheoffer: '<p>Fly while it rains: every seat within India costs ₹300 less.</p>',
    Terms: '<p>For economy class.</p>',
  },
].map((offer) => ({
  ...offer,
  Productid: '1',
  Status: 1,
  PromoCode: offer.PromoName,
  ImagePath: picture(offer.PromoShortDesc),
}))
