// The hosted checkout's script. The client may be of another origin.
const collected = new URL('/agency/pg/Collected', document.currentScript.src)
// `launch` shows the panel and returns at once. The outcome reaches the client later, through
// `responseHandler` or, for a breakdown, `catchException`.
window.bolt = {
  launch(payment, { responseHandler, catchException }) {
    // Returns a handler for a button, so `mihpayid` takes the time of the press. The payment's own
    // fields come back too, with the status set over them.
    const answer = (txnStatus, txnMessage) => () =>
      responseHandler({ response: { ...payment, txnStatus, txnMessage, mihpayid: `H${Date.now()}` } })
    window.openCheckoutPanel(`Hosted checkout · ${payment.amount}`, {
      Pay: () =>
        fetch(`${collected}?order=${payment.hash}`).then(answer('SUCCESS', 'Transaction successful')),
      'Let it fail': answer('FAILED', 'Your bank declined the payment'),
      'Break it': () => catchException({ message: 'The checkout stopped working' }),
      Cancel: answer('CANCEL', 'Transaction cancelled by user'),
    })
  },
}
