/** One column of `words.tsv` beside the English one; made by the build. */
declare module 'virtual:words/*' {
  const pairs: [english: string, translation: string][]
  export default pairs
}
