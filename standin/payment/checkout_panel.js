// What the stand-ins of the gateways' checkouts share: a panel over the page, on which a person decides.
window.openCheckoutPanel = (title, choices) => {
  const panel = document.createElement('dialog')
  panel.setAttribute('aria-label', title)
  panel.setAttribute('aria-modal', 'true')
  panel.style.cssText =
    'width: min(340px, 92vw); padding: 20px; border: 0; border-radius: 16px; text-align: center'
  const heading = document.createElement('strong')
  heading.textContent = title
  panel.append(heading)
  for (const [caption, answer] of Object.entries(choices)) {
    const button = document.createElement('button')
    button.type = 'button'
    button.textContent = caption
    button.style.cssText = 'display: block; width: 100%; min-height: 48px; margin-top: 12px; font: inherit'
    button.addEventListener('click', () => {
      panel.remove()
      answer()
    })
    panel.append(button)
  }
  // The back key is the last choice, to cancel.
  panel.addEventListener('cancel', () => panel.lastElementChild.click())
  document.body.append(panel)
  panel.showModal()
}
