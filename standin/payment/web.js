// The web checkout's script.
window.EasebuzzCheckout = class {
  constructor(key) {
    this.key = key
  }
  initiatePayment({ access_key, onResponse }) {
    // Every ending goes through `onResponse`. The access key returns as `txnid`, by which
    // `pg/Confirmation/GetWebCheckoutResponse` looks up the order.
    const answer = (status) => () => onResponse({ status, txnid: access_key, key: this.key })
    window.openCheckoutPanel('Web checkout', {
      Pay: answer('success'),
      'Let it fail': answer('failure'),
      'Drop it': answer('dropped'),
      Cancel: answer('userCancelled'),
    })
  }
}
