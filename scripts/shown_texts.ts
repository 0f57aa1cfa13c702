import ts from 'typescript'
import { parse } from 'vue/compiler-sfc'

/**
 * The texts of a source file that a user may read: whatever stands in `CL(…)`, and every other literal that
 * reads like a caption, since many are translated only where they are shown. A few too many do no harm.
 */
export function shownTexts(file: string, source: string): string[] {
  if (!file.endsWith('.vue')) return textsOfCode(source)
  const { script, scriptSetup, template } = parse(source, { sourceMap: false }).descriptor
  const code = [script, scriptSetup].flatMap((block) => (block ? textsOfCode(block.content) : []))
  return template?.ast ? [...code, ...textsOfTemplate(template.ast)] : code
}

/** The parts of a template's tree that carry texts. */
interface TemplateNode {
  tag?: string
  content?: string | { content?: string }
  /** Written texts, and expressions. */
  props?: { name: string; value?: { content: string }; exp?: { content?: string } }[]
  children?: unknown[]
}

function textsOfTemplate(node: TemplateNode): string[] {
  const inner = typeof node.content === 'object' ? node.content.content : undefined
  const props = node.props ?? []
  const expressions = [inner, ...props.map(({ exp }) => exp?.content)]
  // Components translate what they are given: `<PageSheet title="Select Passenger">`.
  const isComponent = /^[A-Z]/.test(node.tag ?? '')
  const given = props.filter(({ name }) => isComponent && !/^(class|id|option-\w+)$/.test(name))
  return [
    ...given.map(({ value }) => value?.content ?? '').filter(readsLikeCaption),
    ...expressions.flatMap((expression) => (expression ? textsOfCode(`(${expression})`) : [])),
    ...(node.children ?? []).flatMap((child) => textsOfTemplate(child as TemplateNode)),
  ]
}

function textsOfCode(code: string): string[] {
  const texts: string[] = []
  const visit = (node: ts.Node) => {
    if (ts.isStringLiteralLike(node) && isShown(node)) texts.push(node.text)
    ts.forEachChild(node, visit)
  }
  visit(ts.createSourceFile('code.ts', code, ts.ScriptTarget.Latest, true))
  return texts
}

function isShown(literal: ts.StringLiteralLike): boolean {
  if (isCode(literal)) return false
  const { parent } = literal
  const isTitle = ts.isPropertyAssignment(parent) && isCaption(parent.name.getText(), literal.text)
  const receiver = receiverOf(literal)
  return receiver === 'CL' || isTitle || (receiver !== 'Error' && readsLikeCaption(literal.text))
}

/** What a record says it is called; of its names, those that are written for people. */
const isCaption = (property: string, text: string) =>
  /^(title|label|caption)$/.test(property) || (/^(name|shortName)$/.test(property) && /^[A-Z]+$/.test(text))

/** A literal that only names something: a type, a key, a module, one side of a comparison. */
function isCode(literal: ts.StringLiteralLike): boolean {
  const { parent } = literal
  if (ts.isBinaryExpression(parent)) return /==|^in$/.test(parent.operatorToken.getText())
  // A rule is shown by its name: `'AC Sleeper': (type) => …`.
  if (ts.isPropertyAssignment(parent) && parent.name === literal)
    return !ts.isArrowFunction(parent.initializer)
  // A constant of one word is a key, one of several a text.
  if (ts.isVariableDeclaration(parent) && /^[A-Z_]+$/.test(parent.name.getText()))
    return !/\s/.test(literal.text)
  return (
    ts.isImportDeclaration(parent) ||
    ts.isExportDeclaration(parent) ||
    ts.isLiteralTypeNode(parent) ||
    ts.isCaseClause(parent) ||
    ts.isElementAccessExpression(parent)
  )
}

/** The function that is given the literal, alone or as part of a record. */
function receiverOf(literal: ts.Node): string | undefined {
  for (let node = literal; node.parent; node = node.parent) {
    const { parent } = node
    if (ts.isFunctionLike(parent) || ts.isStatement(parent)) return undefined
    const called = ts.isCallExpression(parent) || ts.isNewExpression(parent)
    if (called && parent.expression !== node) return parent.expression.getText().split('.').pop()
  }
  return undefined
}

/**
 * Of a text in capitals only, a few words tell it from the names of things; of a capital inside a word ("WhatsApp"), the
 * words around it.
 */
function readsLikeCaption(text: string) {
  const words = text.replace(/\{\w+\}/g, '')
  const isName = /^\S*[a-z][A-Z]\S*$|^[A-Z]{2}[a-z]+$|[_{}<>=\\#@$]|^\S+[./]\S+$|\b(MM|MMM|HH)\b/.test(words)
  // Behind a placeholder or a number it may go on in lower case: "{agency} terms of use".
  const begins = /^(e?[A-Z]|(\{\w+\}|\d[+.]?) \w)/.test(text)
  return begins && !isName && /[a-z]|[A-Z]{4}\s.*[A-Z]{4}/s.test(words)
}
