/*
 * Holds what is filled in for one markup rule, checks it and turns it into the fields that the
 * create and update requests share. The choices form a chain: the product decides the billers, and
 * product, biller and inventory decide the sub-billers, so a change higher up resets and clears
 * what lies below. For an existing rule the constructor copies its values in and puts its own
 * biller and operator into the lists until `load` fetches the real ones.
 */
import type { Fetched } from '@/account/Fetched'
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { sentBack } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { fetchedChoices, type Choice } from '../choices'
import { NOT_CHOSEN, products, type MarkupRule } from './markup_rules'

/** What an agent fills in for a markup rule. Each choice narrows the lists below it. */
export class MarkupForm extends CheckedForm {
  Product = NOT_CHOSEN
  Inventory = NOT_CHOSEN
  BillerId = NOT_CHOSEN
  SubBillerCode = NOT_CHOSEN
  FareType = 'BASIC'
  FareValue = ''
  MinValue = ''
  MaxValue = ''
  SelectedStatus: 0 | 1 = 1
  readonly BillerList: Fetched<readonly Choice[]>
  readonly SubBillerList: Fetched<readonly Choice[]>

  constructor(
    shell: Shell,
    processId: string,
    /** The rule that it changes; none for a new one. */
    readonly rule?: MarkupRule,
  ) {
    super()
    // `choices` is a function so that the body is built at each load. An object made here would
    // keep the initial '99' for good.
    const ask = (action: string, choices: () => object) => () =>
      shell.server.post(`RetailerAccount/${action}`, choices(), { processId, bearer: true })
    this.BillerList = fetchedChoices(
      shell,
      ask('GetBillers', () => ({ ProductID: this.Product })),
      ({ BillerId, BillerName }) => ({ value: BillerId, label: BillerName }),
    )
    this.SubBillerList = fetchedChoices(
      shell,
      ask('GetSubBillers', () => ({
        BillerID: this.BillerId,
        ProductID: this.Product,
        Inventory: this.Inventory,
      })),
      ({ SubBillerCode, SubBillerName }) => ({ value: SubBillerCode, label: SubBillerName }),
    )
    // Has to come after both lists exist, because `fill` writes an entry into each of them.
    if (rule) this.fill(rule)
  }

  /** Fetches what a rule was chosen from. */
  async load() {
    await Promise.all([this.BillerList.load(), this.SubBillerList.load()])
  }

  GetBillerDetails(product: string) {
    this.Product = product
    // `product` has to be a key of `products`. A fare type that the new product lacks falls back:
    // 'BASIC+YQ' chosen for product 1 becomes 'BASIC' on a change to 2, while 'FIXED' stays.
    if (!products[product]!.fareTypes.includes(this.FareType)) this.FareType = 'BASIC'
    // Biller and operator belong to the former product, so both are reset before the new billers
    // are asked for. The sub-billers are cleared but not fetched, as they need a biller first.
    this.BillerId = this.SubBillerCode = NOT_CHOSEN
    this.SubBillerList.clear()
    this.BillerList.clear()
    return this.BillerList.load()
  }

  GetSubBillerDetails(biller: string) {
    this.BillerId = biller
    this.SubBillerCode = NOT_CHOSEN
    this.SubBillerList.clear()
    return this.SubBillerList.load()
  }

  /** A fixed amount has no limits; a percentage begins anew. */
  FareTypeListVisible(fareType: string) {
    this.FareType = fareType
    // Any change to a percentage type empties all three fields, even from one percentage to
    // another. A change to 'FIXED' leaves them, since `markup` then ignores the two limits.
    if (!this.isFixed) this.FareValue = this.MinValue = this.MaxValue = ''
  }

  get isFixed() {
    return this.FareType === 'FIXED'
  }

  /** Operator 1 is sent as 0, and comes back so with its rule. */
  get operator() {
    const { SubBillerCode: code, SubBillerList } = this
    const isOffered = (code: string) => SubBillerList.value?.some(({ value }) => value === code)
    // A saved rule for operator 1 returns with '0'. While the list holds the rule's own '0', that
    // is offered and stays; once the fetched list offers '1' and no '0', the answer is '1', so the
    // choice is shown and passes the check.
    return code === '0' && !isOffered(code) && isOffered('1') ? '1' : code
  }

  /** What both requests say of the markup itself. */
  get markup() {
    const { operator, FareType, isFixed, rule } = this
    // Given the rule's own value too, so that an untouched amount goes back as it came: the number
    // 150, not the text '150'. A new rule has no such value.
    const FareValue = sentBack(this.FareValue, rule?.Value)
    // Operators '0' and '1' both leave as the number 0, while a code such as '6E' leaves
    // unchanged. For a fixed amount the limits repeat it: 150 gives 150 for minimum and maximum.
    return {
      SubBillerCode: ['0', '1'].includes(operator) ? 0 : operator,
      FareType,
      FareValue,
      MinValue: isFixed ? FareValue : sentBack(this.MinValue, rule?.Min),
      MaxValue: isFixed ? FareValue : sentBack(this.MaxValue, rule?.Max),
    }
  }

  protected findFaults() {
    const { BillerList, SubBillerList, isFixed, MinValue, MaxValue } = this
    // A list without a value contains nothing, so a biller or operator counts as unselected until
    // its list is there, whatever the field holds.
    const isIn = (list: Fetched<readonly Choice[]>, chosen: string) =>
      list.value?.some(({ value }) => value === chosen)
    // An entry that comes out false is no fault. The amount is tested as text, so '0' passes and
    // only an empty field is refused; equal limits pass as well.
    return faultsOf({
      Product: this.Product === NOT_CHOSEN && 'Please Select Product',
      BillerId: !isIn(BillerList, this.BillerId) && 'Please Select Type',
      SubBillerCode: !isIn(SubBillerList, this.operator) && 'Please Select Operator',
      FareValue: !this.FareValue && 'Please Enter Fare Value',
      MinValue: !isFixed && !MinValue && 'Please Enter Minimum Value',
      MaxValue:
        !isFixed &&
        ((!MaxValue && 'Please Enter Maximum Value') ||
          (parseInt(MaxValue) < parseInt(MinValue) && 'Minimum Value Must be lesser than Maximum Value')),
    })
  }

  private fill(rule: MarkupRule) {
    // An unknown product id falls back to `NOT_CHOSEN`, which the check then reports, instead of
    // leading to a failed lookup in `products`.
    this.Product = rule.Productid in products ? rule.Productid : NOT_CHOSEN
    this.Inventory = rule.InventoryType || NOT_CHOSEN
    this.BillerId = rule.Billerid
    this.SubBillerCode = rule.SubBillerCode
    this.FareType = rule.FareType
    this.FareValue = String(rule.Value)
    this.MinValue = String(rule.Min)
    this.MaxValue = String(rule.Max)
    // Only an explicit 0 is taken as 0; an undefined status becomes 1.
    this.SelectedStatus = rule.Status === 0 ? 0 : 1
    // Until the lists have come, they hold what the rule has.
    this.BillerList.value = [{ value: rule.Billerid, label: rule.BillerName }]
    this.SubBillerList.value = [{ value: rule.SubBillerCode, label: rule.SubBillerName }]
  }
}
