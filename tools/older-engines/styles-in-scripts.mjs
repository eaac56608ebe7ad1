import { Parser } from 'acorn';

const looksBehind = (expression) => /\(\?<[=!]/.test(expression);

/** Reads scripts as the browsers of `.browserslistrc` do, so it fails at any later syntax. */
class OlderParser extends Parser {
  parseClassStaticBlock(node) {
    this.raise(node.start, 'Older browsers know no static blocks of classes');
  }

  validateRegExpPattern(state) {
    if (looksBehind(state.source)) this.raise(state.start, 'Older browsers know no expressions that look behind');
    super.validateRegExpPattern(state);
  }
}

const textOf = (node) =>
  node?.type === 'TemplateLiteral' && node.quasis.length === 1
    ? node.quasis[0].value.cooked
    : typeof node?.value === 'string'
      ? node.value
      : undefined;

/** Whether a literal is one of the data grid's style sheets, which it brings as texts and adds to the page itself. */
const isGridSheet = (node) => /^[^{}]*\.ag-[^{}]*\{[^]*\}$/.test(textOf(node) ?? '');

/**
 * The literals of a built script that hold styles: a component's, in its `styles` or in a variable named there, and those
 * of the data grid.
 */
function styleLiterals(script) {
  const literals = [];
  const names = new Set();
  const variables = new Map();
  const waiting = [OlderParser.parse(script, { ecmaVersion: 2022, sourceType: 'module' })];
  while (waiting.length) {
    const node = waiting.pop();
    if (node.type === 'Property' && node.key.name === 'styles' && node.value.type === 'ArrayExpression') {
      for (const one of node.value.elements) {
        if (one?.type === 'Identifier') names.add(one.name);
        else literals.push(one);
      }
    }
    if (node.type === 'VariableDeclarator') variables.set(node.id.name, node.init);
    if (isGridSheet(node)) literals.push(node);
    // The builder makes such calls of literals that the browsers can't read.
    if (node.callee?.name === 'RegExp' && looksBehind(textOf(node.arguments[0]))) {
      throw new Error(`Older browsers know no expressions that look behind: ${textOf(node.arguments[0])}`);
    }
    for (const part of Object.values(node)) {
      if (Array.isArray(part)) waiting.push(...part.filter((one) => one?.type));
      else if (part?.type) waiting.push(part);
    }
  }
  for (const name of names) literals.push(variables.get(name));
  // The styles of a component may be about the grid too.
  return [...new Set(literals)].filter((one) => textOf(one)?.includes('{')).sort((a, b) => a.start - b.start);
}

/** The style sheets within a built script. */
export const stylesOf = (script) => styleLiterals(script).map(textOf);

/**
 * The data grid puts its sheets together as it runs: within a rule that names the theme, of which there is one, and with
 * masks. Older browsers know no rules in rules, and masks by a name with a prefix alone.
 * Its expressions that look behind ask whether a run of characters begins here. They find the same without: the search
 * comes to the beginning first.
 */
const withPlainGrid = (script) =>
  script
    .replace(/`:where\(\.\$\{\w+\}\) \{\n(\$\{\w+\})\n\}\n`/, '`$1`')
    .replaceAll('::before { mask-image: ', '::before { -webkit-mask-image: ')
    .replace(/(?<=new RegExp\(`)\(\?<!(?:\\\\s|\[(?:\\\\.|[^\]])+\])\)/g, '');

/** The script with each of its style sheets changed. */
export function changeStyles(written, change) {
  const script = withPlainGrid(written);
  let changed = '';
  let end = 0;
  for (const literal of styleLiterals(script)) {
    changed += script.slice(end, literal.start) + JSON.stringify(change(textOf(literal)));
    end = literal.end;
  }
  return changed + script.slice(end);
}
