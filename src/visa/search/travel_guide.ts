/*
 * Fetches two extras for a destination, the document requirements and the nearby sights, and turns
 * the server's loosely formed texts into plain lists. Both requests share the options in
 * `guideCall`, and both give an empty list when the call fails, so callers need no error handling
 * for that.
 */
import { parseJson } from '@/platform/storage'
import { toList, toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { coordinates, type VisaCountry } from '../visa_countries'
import { visaCall, type Requirement } from '../visa_record'

/** A sight near the destination. */
export interface Attraction {
  name: string
  /** Address of its picture. */
  picture: string
  link: string
}

const guideCall = { ...visaCall, header: 'none', quiet: true } as const

/** What the embassy wants to see; empty when nobody knows. */
export async function FetchDocRequirements({ server }: Shell, country: VisaCountry): Promise<Requirement[]> {
  const question = {
    Country: country.CountryCode,
    Category: 'Tourist',
    Entries: 'Single',
    Type: 'Evisa',
    Period: '30',
  }
  const answer = await server.post<{ Data?: string } | null>(
    'Account/GetDocRequirements',
    question,
    guideCall,
  )
  return answer.kind === 'success' ? readRequirements(toText(answer.data?.Data)) : []
}

/** The list stands in a fenced block of a text. */
export function readRequirements(text: string): Requirement[] {
  // Takes the shortest stretch between a line ending in "json" and the next line that starts with
  // a backtick; the `s` flag lets it span lines. A text without such a block gives undefined.
  const block = /json\r?\n(.*?)\r?\n`/s.exec(text)?.[1]
  return toList(parseJson<{ requirements?: Requirement[] }>(block)?.requirements).map((group) => ({
    icon: toText(group.icon),
    category: toText(group.category),
    details: toList(group.details).map(toText),
  }))
}

interface Place {
  displayName?: { text?: string; Base64Imag?: string | null } | null
  websiteUri?: string
}

/** Sights with a picture; empty for a destination without any. */
export async function TouristAttractions(
  { server }: Shell,
  { CountryCode }: VisaCountry,
): Promise<Attraction[]> {
  const place = coordinates[CountryCode]
  // A code without coordinates ends here, before any request is made.
  if (!place) return []
  const [latitude, longitude] = place
  const answer = await server.post<{ Data?: string } | null>(
    'Account/GetTouristAttractions',
    { latitude, longitude, ResultCount: 8 },
    guideCall,
  )
  // The empty object stands in both for a failed call and for a text that gives no value, so that
  // taking `places` out of it cannot throw.
  const { places } = (answer.kind === 'success' && parseJson<{ places?: Place[] }>(answer.data?.Data)) || {}
  return toList(places).flatMap(({ displayName, websiteUri }) =>
    displayName?.Base64Imag
      ? {
          name: toText(displayName.text),
          picture: pictureOf(displayName.Base64Imag),
          link: toText(websiteUri),
        }
      : [],
  )
}

/**
 * Bare base64 is labelled as JPEG: "AAAA" becomes "data:image/jpeg;base64,AAAA". Content that is a
 * data address of an image already keeps its own type.
 */
const pictureOf = (content: string) =>
  content.startsWith('data:image/') ? content : `data:image/jpeg;base64,${content}`
