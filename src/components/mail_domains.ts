/** Public mail services, the largest first; the order is that of the suggestions. */
const DOMAINS =
  `gmail.com yahoo.com hotmail.com outlook.com live.com icloud.com aol.com msn.com mail.com gmx.com
  rediffmail.com yahoo.co.in yahoo.in hotmail.co.in outlook.in live.in indiatimes.com sify.com zohomail.in zoho.com
  me.com mac.com proton.me protonmail.com pm.me fastmail.com tutanota.com yandex.com   ymail.com rocketmail.com googlemail.com hotmail.co.uk yahoo.co.uk live.co.uk outlook.co.uk btinternet.com sky.com virginmedia.com
  gmx.de web.de t-online.de freenet.de yahoo.de hotmail.de live.de outlook.de
  gmx.at gmx.ch bluewin.ch orange.fr free.fr sfr.fr laposte.net wanadoo.fr yahoo.fr hotmail.fr
  live.fr libero.it virgilio.it tiscali.it alice.it yahoo.it hotmail.it yahoo.es hotmail.es telefonica.net
  telenet.be skynet.be ziggo.nl seznam.cz wp.pl onet.pl   mail.ru yandex.ru comcast.net verizon.net att.net sbcglobal.net bellsouth.net cox.net earthlink.net
  yahoo.ca rogers.com shaw.ca sympatico.ca uol.com.br yahoo.com.br qq.com 163.com 126.com
  naver.com daum.net yahoo.co.jp yahoo.com.sg yahoo.com.ph yahoo.co.id yahoo.com.my yahoo.com.au bigpond.com `.split(
    /\s+/,
  )

/** Complete addresses for a text that has reached its domain. */
export function suggestMails(text: string): string[] {
  // Without an "@" the start stays empty, and whatever follows a second "@" is ignored. For the
  // name "me" and the start "ma" the result has me at mail.com, mac.com and mail.ru, in the order
  // of the list.
  const [name = '', start = ''] = text.split('@')
  // Every domain begins with an empty start, so without this check the whole list would be offered
  // as soon as the "@" is typed. A domain that is typed in full still matches itself.
  return start
    ? DOMAINS.filter((domain) => domain.startsWith(start)).map((domain) => `${name}@${domain}`)
    : []
}
