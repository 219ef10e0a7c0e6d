/** An expression, read into a tree. */
export type ExprNode =
  | { kind: 'num'; value: number }
  | { kind: 'var'; name: string }
  | { kind: 'neg'; argument: ExprNode }
  | { kind: 'fn'; name: FunctionName; argument: ExprNode }
  | { kind: 'bin'; operator: Operator; left: ExprNode; right: ExprNode }

type Operator = '+' | '-' | '*' | '/' | '^'
type FunctionName = keyof typeof functions
type Token = { kind: 'num'; value: number } | { kind: 'name' | 'sign'; text: string }

const functions = {
  sqrt: Math.sqrt,
  sin: Math.sin,
  cos: Math.cos,
  tan: Math.tan,
  cot: (x: number) => 1 / Math.tan(x),
  ln: Math.log,
  log: Math.log10,
  abs: Math.abs,
  exp: Math.exp,
}
const constants = { pi: Math.PI, e: Math.E }

const isFunction = (name: string): name is FunctionName => Object.hasOwn(functions, name)
const isConstant = (name: string): name is keyof typeof constants => Object.hasOwn(constants, name)

/** Longer names first, so that "exp" is not read as e·x·p. */
const knownNames = [...Object.keys(functions), ...Object.keys(constants)].sort((a, b) => b.length - a.length)
const nextName = new RegExp(`${knownNames.join('|')}|[a-z]`, 'g')

/** Leaves only the letters that stand for variables, units or words. */
export const dropFunctionNames = (text: string) =>
  text.replace(new RegExp(knownNames.filter(name => name.length > 1).join('|'), 'gi'), ' ')

/** No answer of a student comes near these. They keep a hostile text from filling the call stack. */
const longestText = 4000
const deepestNesting = 200

function tokenise(text: string): Token[] | null {
  const tokens: Token[] = []
  let rest = text.trimStart()
  while (rest) {
    const [piece] = /^(?:(?:\d+\.?\d*|\.\d+)(?:[eE][-+]?\d+)?|[A-Za-z]+|[-+*/^()])/.exec(rest) ?? []
    if (!piece) return null
    if (/^[\d.]/.test(piece)) tokens.push({ kind: 'num', value: Number(piece) })
    else if (/^[A-Za-z]/.test(piece)) tokens.push(...splitNames(piece))
    else tokens.push({ kind: 'sign', text: piece })
    rest = rest.slice(piece.length).trimStart()
  }
  return tokens
}

/** Letters without spaces are a product: "xsiny" is x·sin(y). */
function splitNames(letters: string): Token[] {
  const names = letters.toLowerCase().match(nextName) ?? []
  return names.map(text => ({ kind: 'name', text }))
}

/** Returns null for a text that is no expression. */
export function parseExpression(text: string): ExprNode | null {
  const tokens = (text.length <= longestText && tokenise(text)) || []
  let at = 0
  let depth = 0

  const isSign = (...signs: string[]) => {
    const token = tokens[at]
    return token?.kind === 'sign' && signs.includes(token.text)
  }
  const takeSign = () => (tokens[at++] as { text: string }).text as Operator

  function sum(): ExprNode | null {
    let left = product()
    while (left && isSign('+', '-')) left = join(takeSign(), left, product())
    return left
  }

  function product(): ExprNode | null {
    let left = signed()
    while (left) {
      if (isSign('*', '/')) left = join(takeSign(), left, signed())
      else if (startsFactor()) left = join('*', left, power())
      else break
    }
    return left
  }

  /** Two numbers side by side are two answers, or one with a gap, but never a product. */
  function startsFactor() {
    const token = tokens[at]
    return token?.kind === 'num' ? tokens[at - 1]?.kind !== 'num' : token?.kind === 'name' || isSign('(')
  }

  function signed(): ExprNode | null {
    if (depth >= deepestNesting) return null
    depth++
    const node = signedWithin()
    depth--
    return node
  }

  function signedWithin(): ExprNode | null {
    if (!isSign('+', '-')) return power()
    const sign = takeSign()
    const argument = signed()
    return argument && sign === '-' ? { kind: 'neg', argument } : argument
  }

  function power(): ExprNode | null {
    const base = primary()
    return base && isSign('^') ? join(takeSign(), base, signed()) : base
  }

  function primary(): ExprNode | null {
    const token = tokens[at]
    if (!token) return null
    if (isSign('(')) return group()
    if (token.kind === 'sign') return null
    at++
    if (token.kind === 'num') return token
    const { text: name } = token
    if (isConstant(name)) return { kind: 'num', value: constants[name] }
    if (!isFunction(name)) return { kind: 'var', name }
    const exponent = isSign('^') ? functionExponent() : undefined
    if (exponent === null) return null
    const argument = isSign('(') ? group() : functionArgument()
    const value: ExprNode | null = argument && { kind: 'fn', name, argument }
    return value && exponent ? join('^', value, exponent) : value
  }

  /** sin^2 x is the square of sin x. With -1 it would be the inverse function, which nothing here knows. */
  function functionExponent() {
    const token = tokens[at + 1]
    at += 2
    return token?.kind === 'num' ? token : null
  }

  /** "sin 2x" is the sine of all of 2x. "sinsinsin…" nests without any parenthesis. */
  function functionArgument() {
    if (depth >= deepestNesting) return null
    depth++
    const isNumber = tokens[at]?.kind === 'num'
    let argument = power()
    while (isNumber && argument && startsFactor() && isLetter(tokens[at])) argument = join('*', argument, power())
    depth--
    return argument
  }

  const isLetter = (token?: Token) => token?.kind === 'name' && !isFunction(token.text)

  function group(): ExprNode | null {
    at++
    const inner = sum()
    if (!isSign(')')) return null
    at++
    return inner
  }

  const tree = sum()
  return at === tokens.length ? tree : null
}

const join = (operator: Operator, left: ExprNode, right: ExprNode | null): ExprNode | null =>
  right && { kind: 'bin', operator, left, right }

/** A variable without a value makes the result NaN. */
export function evaluateExpression(node: ExprNode, values: Readonly<Record<string, number>> = {}): number {
  if (node.kind === 'num') return node.value
  if (node.kind === 'var') return values[node.name] ?? Number.NaN
  if (node.kind === 'neg') return -evaluateExpression(node.argument, values)
  if (node.kind === 'fn') return functions[node.name](evaluateExpression(node.argument, values))
  const left = evaluateExpression(node.left, values)
  const right = evaluateExpression(node.right, values)
  if (node.operator === '+') return left + right
  if (node.operator === '-') return left - right
  if (node.operator === '*') return left * right
  if (node.operator === '/') return left / right
  return left ** right
}

/** Lists each variable once, in the order of the text. */
export function expressionVariables(node: ExprNode): Set<string> {
  if (node.kind === 'var') return new Set([node.name])
  if (node.kind === 'num') return new Set()
  if (node.kind === 'bin') return new Set([...expressionVariables(node.left), ...expressionVariables(node.right)])
  return expressionVariables(node.argument)
}

/** Returns NaN for a text that is no expression or holds variables. */
export function constantValue(text: string): number {
  const tree = parseExpression(text)
  return tree ? evaluateExpression(tree) : Number.NaN
}

/**
 * Compares by the ratio, so that the charge of an electron is no nearer to its mass than a metre to a kilometre. Only
 * beside an exact zero does a tiny difference count as a rounding error.
 */
export function closeEnough(a: number, b: number, tolerance: number): boolean {
  if (!Number.isFinite(a) || !Number.isFinite(b)) return false
  const size = Math.max(Math.abs(a), Math.abs(b))
  return Math.abs(a - b) <= tolerance * (a === 0 || b === 0 ? Math.max(size, 1e-9) : size)
}
