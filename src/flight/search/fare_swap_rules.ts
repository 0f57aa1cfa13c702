/**
 * A pair of fares that may stand on one card: the dearer one gets part of the difference off, so that it can
 * be sold in place of the cheaper one.
 */
export interface FareSwapRule {
  /**
   * The lines are grouped by this code, so a rule is only ever tried on fares of its own airline.
   */
  AirlineCode: string
  /** Inventory of the fare that gets the discount, and of the fare that it is measured against. */
  InventoryTypeFromId: number
  /**
   * May equal the inventory it is swapped from, as in the 6E lines from 5 to 5; then the product
   * classes alone tell the two fares apart.
   */
  InventoryTypeToId: number
  /** Product classes: one code, or a list of one-letter classes framed by commas. */
  ProductClassFrom: string
  /**
   * A fare matches when its class occurs within this text, which is how one line covers a whole
   * list: a fare of class V fits ",O,E,V,Q,". A fare with an empty class fits no rule.
   */
  ProductClassTo: string
  /** Smallest difference at which the rule applies. */
  FareDiff: number
  /** "A": `DiscountValue` is the discount; "P": it is a percentage of the difference, up to `MaxDiscount`. */
  DiscountType: 'A' | 'P'
  /**
   * Even a fixed discount needs the difference to reach `FareDiff`, and the result must be above
   * the cap in the pricing. A value of 0 therefore changes no price, as long as that cap is not
   * negative.
   */
  DiscountValue: number
  /**
   * Limits percentages only; lines of type "A" fill the column, but it is not read for them. For
   * 6E from R to M, a difference of 4000 at 60 percent would be 2400 and is cut to 1400. A limit
   * of 0 brings the discount down to 0. The result is rounded to tens after this limit, so a limit
   * that is no multiple of ten could be exceeded by the rounding.
   */
  MaxDiscount: number
}

/** One rule a line, its fields in the order above. Among equal discounts the first rule wins. */
const table = `
6E 5 5 R                                             M                                             0   P 60  1400
SG 0 2 RS                                            CP                                            0   P 60  1200
SG 2 2 RS                                            CP                                            0   P 25  200
SG 0 1 RS                                            HR                                            0   P 80  800
G8 0 1 GS                                            BC                                            0   P 80  500
G8 0 2 GS                                            SP                                            20  P 60  1500
SG 0 6 RS                                            SA                                            0   P 60  1500
SG 0 2 0                                             DD                                            10  P 50  1200
UK 0 0 ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,                   ,RI,                                          200 P 60  3000
I5 0 2 EP                                            BT                                            10  P 50  1000
SG 0 2 XB                                            CP                                            0   P 40  0
UK 0 5 ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,                   ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,                   400 P 10  200
I5 0 2 EC                                            EC                                            0   P 50  1000
UK 0 2 ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,U,P,T,R,S,Z,D,J,C, ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,U,P,T,R,S,Z,D,J,C, 0   A 60  1000
UK 0 1 ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,U,P,T,R,S,Z,D,J,C, ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,U,P,T,R,S,Z,D,J,C, 10  P 70  1000
G8 0 0 GS                                            PI                                            0   P 100 3000
I5 0 0 EC                                            PI                                            0   P 100 3000
SG 0 2 RS                                            RS                                            10  P 25  200
SG 0 0 RS                                            PI                                            0   P 100 3000
6E 5 0 R                                             PI                                            0   P 100 3000
I5 3 0 EC                                            PI                                            50  A 0   0
I5 0 2 EC                                            BT                                            0   P 80  700
6E 5 5 R                                             T                                             0   P 60  1500
G8 0 1 GS                                            GS                                            0   P 0   0
G8 3 2 GS                                            SP                                            10  P 0   0
SG 3 1 RS                                            HR                                            10  P 0   0
I5 0 5 EC                                            SM                                            10  P 80  800
SG 3 2 RS                                            CP                                            0   P 0   0
SG 3 6 RS                                            SA                                            0   P 0   0
G8 3 5 GS                                            BC                                            0   A 0   0
G8 0 5 GS                                            BC                                            10  P 100 500
I5 0 5 EC                                            FS                                            0   A 10  10
G8 0 0 GS                                            RB                                            200 P 60  4000
SG 0 0 RS                                            RB                                            200 P 50  5000
G8 0 0 GS                                            G                                             200 P 50  5000
6E 5 0 R                                             SSF                                           200 P 50  3000
SG 0 0 RS                                            SSF                                           200 P 50  4000
G8 0 0 GS                                            SSF                                           200 P 50  4000
I5 0 0 EC                                            SSF                                           200 P 50  4000
I5 0 0 EC                                            G                                             200 P 50  4000
SG 0 0 RS                                            G                                             200 P 50  4000
6E 5 0 R                                             G                                             200 P 50  4000
6E 5 0 R                                             GFS                                           200 P 60  4000
SG 0 0 RS                                            GFS                                           200 P 50  4000
G8 0 0 GS                                            GFS                                           200 P 50  4000
I5 0 0 EC                                            GFS                                           200 P 50  4000
6E 5 0 R                                             G1                                            200 P 60  3000
SG 0 0 RS                                            G1                                            200 P 60  3000
G8 0 0 GS                                            G1                                            200 P 60  3000
I5 0 0 EC                                            G1                                            200 P 60  3000
UK 0 0 ,O,E,V,Q,W,K,L,N,H,A,M,B,Y,                   G1                                            200 P 60  3000
I5 0 1 EC                                            SM                                            10  P 60  1000
SG 0 5 RS                                            FF                                            100 P 50  3000
6E 5 0 R                                             RI                                            200 P 60  3000
SG 0 0 RS                                            RI                                            200 P 60  3000
G8 0 0 GS                                            RI                                            200 P 60  3000
I5 0 0 EC                                            RI                                            200 P 60  3000
SG 0 5 RS                                            FF                                            400 P 60  3000
`

/**
 * Filled once, when the module loads, and shared by all callers from then on.
 */
const rules = new Map<string, FareSwapRule[]>()
// The trim takes off the line breaks at both ends of the text; without it they would become rules
// with no airline and no numbers. A blank line between the rules is not skipped, so the table must
// not have one.
for (const line of table.trim().split('\n')) {
  // Fields are split at runs of spaces, so the columns may be padded freely. No field may contain
  // a space or be left out, or all those after it move one place. This is why the class lists are
  // joined by commas alone and unused amounts are written as 0. The line "SG 0 5 RS FF 100 P 50
  // 3000" reads as: inventory 0, class RS, measured against inventory 5, class FF, from a
  // difference of 100, half of it off, at most 3000.
  const [AirlineCode, from, to, ProductClassFrom, ProductClassTo, diff, type, value, most] = line.split(/ +/)
  // Nothing is checked here. A mistyped inventory, threshold or discount value becomes NaN, which
  // fails the later comparisons, so the rule silently never applies. The type is merely cast: any
  // letter other than "A" is calculated as a percentage.
  const rule: FareSwapRule = {
    AirlineCode: AirlineCode!,
    InventoryTypeFromId: Number(from),
    InventoryTypeToId: Number(to),
    ProductClassFrom: ProductClassFrom!,
    ProductClassTo: ProductClassTo!,
    FareDiff: Number(diff),
    DiscountType: type as FareSwapRule['DiscountType'],
    DiscountValue: Number(value),
    MaxDiscount: Number(most),
  }
  // Appends, so an airline's rules keep the order of the table and several lines for one pair of
  // fares all stay. SG has two from RS to FF: at a difference of 300 only the one with threshold
  // 100 applies, at 500 both do and the higher discount is kept.
  rules.set(AirlineCode!, [...(rules.get(AirlineCode!) ?? []), rule])
}

/**
 * The code must match exactly, capitals included. An airline without rules gets an empty list
 * instead of undefined, so `CheckPromoMessage` can filter it straight away and then hands the
 * fares back unchanged. The list is the one held in the map, not a copy, hence the readonly type:
 * changing it would change the rules for every later search.
 */
export const swapRulesOf = (airline: string): readonly FareSwapRule[] => rules.get(airline) ?? []
