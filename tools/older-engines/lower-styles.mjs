/**
 * Rewrites a built style sheet so that the browsers of `.browserslistrc` show what the newest do, or nearly so.
 *
 * Lightning CSS lowers what has an equal. What has none, or only without variables in it, gets a plain value first, and
 * the newer one stands in an `@supports` behind it: a declaration that holds a variable counts as understood until it is
 * worked out, so a plain value before it would be passed over.
 */
import browserslist from 'browserslist';
import { browserslistToTargets, Features, transform } from 'lightningcss';
import postcss from 'postcss';

const targets = browserslistToTargets(browserslist(undefined, { path: import.meta.dirname }));
const { comma, space } = postcss.list;

/** Units that `src/styles/_engines.scss` keeps as variables, so that `50dvh` becomes `calc(50 * var(--dvh))`. */
const units = {
  dvh: 'dvh',
  dvb: 'dvh',
  dvw: 'dvw',
  dvi: 'dvw',
  cqi: 'cqi',
  cqw: 'cqi',
  cqh: 'cqh',
  cqb: 'cqh',
  lh: 'lh',
};
const withUnit = new RegExp(`(?<![\\w#.-])([+-]?[\\d.]+)(${Object.keys(units).join('|')})\\b`, 'g');

/** Calls `change` with the arguments of each call of the function, the innermost first. */
function replaceCalls(value, name, change) {
  const start = value.lastIndexOf(`${name}(`);
  if (start < 0) return value;
  let end = start + name.length + 1;
  for (let depth = 1; depth; end++) depth += { '(': 1, ')': -1 }[value[end]] ?? 0;
  const inner = value.slice(start + name.length + 1, end - 1);
  return replaceCalls(value.slice(0, start) + change(comma(inner)) + value.slice(end), name, change);
}

/**
 * One of the two colours of a mixture. A colour that is nearly transparent becomes a grey that shows on light and dark
 * alike.
 */
function plainColour([, one, other]) {
  const [colour, amount = '50%'] = space(one);
  const share = Number(/([\d.]+)%/.exec(amount)?.[1] ?? 10);
  if (share >= 50) return colour;
  return other === 'transparent' ? `rgba(127,127,127,${Math.min(1, share / 66).toFixed(2)})` : space(other)[0];
}

const physical = { 'inline-start': 'left', 'inline-end': 'right', 'block-start': 'top', 'block-end': 'bottom' };
const corner = (name) =>
  name.replace(/border-(start|end)-(start|end)-radius/, (_, block, inline) => {
    return `border-${block === 'start' ? 'top' : 'bottom'}-${inline === 'start' ? 'left' : 'right'}-radius`;
  });

/**
 * The condition for `@supports`. It names the property itself; for a variable, any property that takes colours will do.
 */
const ifKnown = (prop, value) => `(${prop.startsWith('--') ? 'color' : prop}:${value})`;

/**
 * Declarations that some of the browsers don't know.
 *   knows     the condition of `@supports` for those that do
 *   plain     what stands before it for all
 *   instead   what stands there only for those that don't know it
 */
const newer = [
  {
    is: ({ value }) => value.includes('color-mix('),
    knows: ({ prop }) => ifKnown(prop, `${prop === 'box-shadow' ? '0 0 ' : ''}color-mix(in srgb,red,red)`),
    plain: ({ prop, value }) => ({ [prop]: replaceCalls(value, 'color-mix', plainColour) }),
  },
  {
    is: ({ value }) => value.includes('image-set('),
    knows: ({ prop }) => `(${prop}:image-set(url(a) type("image/png")))`,
    plain: ({ prop, value }) => ({ [prop]: replaceCalls(value, 'image-set', (all) => space(all.at(-1))[0]) }),
  },
  {
    is: ({ prop, value }) => /^overflow/.test(prop) && value.includes('clip'),
    knows: ({ prop }) => `(${prop}:clip)`,
    plain: ({ prop, value }) => ({ [prop]: value.includes('visible') ? 'visible' : 'hidden' }),
  },
  {
    is: ({ prop }) => prop in { translate: 1, rotate: 1, scale: 1 },
    knows: ({ prop }) => `(${prop}:none)`,
    instead: ({ prop, value, parent }) => {
      const own = parent.nodes.find((node) => node.prop === 'transform')?.value ?? '';
      const call = value === 'none' ? `${prop}(${prop === 'scale' ? 1 : 0})` : `${prop}(${space(value).join(',')})`;
      return { [`--${prop}`]: call, transform: `var(--translate) var(--rotate) var(--scale) ${own}`.trim() };
    },
  },
  {
    is: ({ prop }) => /^inset-inline-(start|end)$/.test(prop),
    knows: ({ prop }) => `(${prop}:auto)`,
    instead: ({ prop, value }) => ({ [physical[prop.slice(6)]]: value }),
  },
  {
    is: ({ prop }) => corner(prop) !== prop,
    knows: ({ prop }) => `(${prop}:0)`,
    instead: ({ prop, value }) => ({ [corner(prop)]: value }),
  },
  // A colour that is calculated from another one.
  { is: ({ value }) => value.startsWith('oklch(from '), knows: ({ prop }) => `(${prop}:oklch(from red l c h))` },
  {
    is: ({ prop }) => prop === 'aspect-ratio',
    knows: () => '(aspect-ratio:1)',
    instead: ({ value, parent }) => {
      const width = parent.nodes.find(({ prop }) => prop === 'inline-size')?.value ?? '%';
      const [across, down = 1] = value.split('/').map(Number);
      return width.includes('%') ? {} : { height: `calc(${width}*${down / across})` };
    },
  },
  {
    // This variable tells `older-engines.ts` whose size to follow.
    is: ({ prop }) => prop === 'container-type',
    knows: ({ value }) => `(container-type:${value})`,
    instead: () => ({ animation: 'older-container 1ms' }),
  },
];

/**
 * Properties for two sides at once, which some browsers know only one by one. In this client lines never run down the
 * page.
 */
function spellOutSides(declaration) {
  const { prop, value } = declaration;
  const [, what, axis] = /^(inset|margin|padding)(?:-(inline|block))?$/.exec(prop) ?? [];
  const [, side] = /^inset-(block-(?:start|end))$/.exec(prop) ?? [];
  let sides = {};
  const values = space(value);
  if (side) sides = { [physical[side]]: value };
  else if (prop === 'inset') {
    const [top, right = top, bottom = top, left = right] = values;
    sides = { top, right, bottom, left };
  } else if (axis) {
    const [start, end = start] = values;
    const name = (end) => (what === 'inset' ? physical[`${axis}-${end}`] : `${what}-${physical[`${axis}-${end}`]}`);
    if (axis === 'block' || start === end) sides = { [name('start')]: start, [name('end')]: end };
    else sides = { [`${what}-${axis}-start`]: start, [`${what}-${axis}-end`]: end };
  } else return;
  const important = declaration.important;
  declaration.replaceWith(
    Object.entries(sides).map(([name, one]) => postcss.decl({ prop: name, value: one, important })),
  );
}

const supports = (params, nodes) => postcss.atRule({ name: 'supports', params, nodes });
const withDeclarations = (rule, declarations) => {
  const copy = rule.clone({ nodes: [] });
  copy.append(...declarations);
  return copy;
};

/** Moves newer declarations out of a rule, into one that follows it. */
function guardDeclarations(rule) {
  const behind = new Map();
  const add = (condition, nodes) => behind.set(condition, [...(behind.get(condition) ?? []), ...nodes]);
  for (const declaration of [...rule.nodes]) {
    if (declaration.type !== 'decl') continue;
    const found = newer.find(({ is }) => is(declaration));
    if (!found) continue;
    const written = (sides = {}) => Object.entries(sides).map(([prop, value]) => declaration.clone({ prop, value }));
    // A shorthand that comes later would undo what the rule says after it.
    const later = rule.nodes
      .slice(rule.index(declaration) + 1)
      .filter(({ prop }) => prop?.startsWith(`${declaration.prop}-`));
    const condition = found.knows(declaration);
    if (found.instead) add(`not ${condition}`, written(found.instead(declaration)));
    add(condition, [declaration.clone(), ...later.map((one) => one.clone())]);
    declaration.replaceWith(written(found.plain?.(declaration)));
  }
  rule.after([...behind].map(([condition, nodes]) => supports(condition, [withDeclarations(rule, nodes)])));
  if (!rule.nodes.length) rule.remove();
}

/**
 * Selectors that some browsers don't know, with those that replace them. A browser drops a whole rule when it can't
 * read one of its selectors.
 */
const newerSelectors = {
  has: undefined,
  fullscreen: ':-webkit-full-screen',
  'focus-visible': ':focus',
  is: ':-webkit-any',
  where: ':-webkit-any',
};
const newerSelector = new RegExp(`:(${Object.keys(newerSelectors).join('|')})(?![\\w-])`, 'g');

function guardSelectors(rule) {
  const groups = new Map();
  for (const written of rule.selectors) {
    const selector = written.replace(/^(.*):dir\((\w+)\)/, '[dir=$2] $1');
    const names = [...new Set([...selector.matchAll(newerSelector)].map(([, name]) => name))].sort();
    const conditions = names.map((name) => `selector(:${name}${/^(has|is|where)$/.test(name) ? '(a)' : ''})`);
    const condition = conditions.join(' and ');
    groups.set(condition, [...(groups.get(condition) ?? []), selector]);
  }
  const rules = [...groups].flatMap(([condition, selectors]) => {
    const copy = rule.clone({ selectors });
    if (!condition) return [copy];
    const guarded = supports(condition, [copy]);
    const known = selectors.map((one) => one.replace(':has(:focus-visible)', ':focus-within'));
    if (known.some((one) => one.includes(':has('))) return [guarded];
    const plain = known.map((one) => one.replace(newerSelector, (_, name) => newerSelectors[name]));
    return [supports(`not (${condition})`, [rule.clone({ selectors: plain })]), guarded];
  });
  rule.replaceWith(rules);
}

/**
 * Puts a layer's rules in its place, with selectors that weigh nothing. Layers are used here only for rules that any
 * other may override.
 */
function unwrapLayer(layer) {
  layer.walkRules((rule) => {
    rule.selectors = rule.selectors.map((one) => one.replace(/^(.*?)(::[\w-]+)?$/, ':where($1)$2'));
  });
  layer.replaceWith(layer.nodes ?? []);
}

/** Rewrites media queries, as older browsers know neither comparisons nor `or`, nor `not` before a size. */
function plainQuery(params) {
  const below = (side, size, unit) => `(max-${side}:${Number((size - 0.02).toFixed(2))}${unit})`;
  const above = (side, size, unit) => `(min-${side}:${size}${unit})`;
  return params
    .replace(/\((width|height)<([\d.]+)(\w+)\)/g, (_, ...query) => below(...query))
    .replace(/\((width|height)>=([\d.]+)(\w+)\)/g, (_, ...query) => above(...query))
    .replace(/\(not (\([^()]*\))\)/g, 'not $1')
    .replace(/not \(min-(width|height):([\d.]+)(\w+)\)/g, (_, ...query) => below(...query))
    .replace(/not \(max-(width|height):([\d.]+)(\w+)\)/g, (_, ...query) => above(...query))
    .replaceAll(' or ', ',');
}

/**
 * Older browsers don't know container queries, so the window's width is asked for instead. A container is a little
 * narrower.
 */
function guardContainer(query) {
  const params = plainQuery(query.params);
  const media = postcss.atRule({ name: 'media', params, nodes: query.nodes.map((node) => node.clone()) });
  query.replaceWith(
    supports('not (container-type:inline-size)', [media]),
    supports('(container-type:inline-size)', [query.clone()]),
  );
}

/** An animation can't have conditions inside it, so the whole of it gets them. */
function guardKeyframes(keyframes) {
  const steps = keyframes.nodes.filter((step) =>
    step.nodes?.some(({ prop }) => /^(translate|rotate|scale)$/.test(prop)),
  );
  if (!steps.length) return;
  const original = keyframes.clone();
  const conditions = new Set();
  for (const step of steps) {
    const calls = { '--translate': 'var(--translate)', '--rotate': 'var(--rotate)', '--scale': 'var(--scale)' };
    for (const declaration of [...step.nodes]) {
      const found = newer.find(({ is, instead }) => instead && is(declaration));
      if (!found) continue;
      const { transform, ...call } = found.instead(declaration);
      if (!transform) continue;
      Object.assign(calls, call);
      conditions.add(found.knows(declaration));
      declaration.remove();
    }
    step.append({ prop: 'transform', value: Object.values(calls).join(' ') });
  }
  const condition = [...conditions].join(' and ');
  keyframes.replaceWith(supports(`not (${condition})`, [keyframes.clone()]), supports(condition, [original]));
}

const isAnimated = (rule) => /keyframes$/.test(rule.parent.name ?? '');

/** Calls `change` with each rule and at-rule. Rules that a change puts in their place are not visited again. */
function changeAll(root, kind, name, change) {
  const found = [];
  root.walk((node) => {
    if (node.type === kind && (name ? name.test(node.name) : !isAnimated(node))) found.push(node);
  });
  found.forEach(change);
}

export function lowerStyles(css) {
  const { code } = transform({
    filename: 'built.css',
    // Angular replaces these marks by names only in the running page; as they stand, they can't be parsed.
    code: Buffer.from(css.replaceAll('%NS%', '_NS_').replaceAll('%COMP%', '_COMP_')),
    minify: true,
    targets,
    exclude: Features.LogicalProperties | Features.DirSelector,
    // A rule that can't be read is passed over, as a browser would do.
    errorRecovery: true,
  });
  const root = postcss.parse(code.toString());
  changeAll(root, 'atrule', /^layer$/, unwrapLayer);
  root.walkDecls((declaration) => {
    if (declaration.prop.slice(2) in units) return;
    declaration.value = declaration.value.replace(withUnit, (_, count, unit) => `calc(${count}*var(--${units[unit]}))`);
    if (isAnimated(declaration.parent)) declaration.value = replaceCalls(declaration.value, 'color-mix', plainColour);
    if (declaration.prop === 'overflow-wrap' && declaration.value === 'anywhere') {
      declaration.cloneBefore({ prop: 'word-break', value: 'break-word' });
    }
    // Some browsers know only the longer word in a flex box, and elsewhere both mean the same.
    if (/^(align|justify|place)-/.test(declaration.prop)) {
      declaration.value = declaration.value.replace(/(?<!-)\bend\b/g, 'flex-end');
    }
    spellOutSides(declaration);
  });
  changeAll(root, 'rule', undefined, guardDeclarations);
  changeAll(root, 'rule', undefined, guardSelectors);
  changeAll(root, 'atrule', /^media$/, (query) => (query.params = plainQuery(query.params)));
  changeAll(root, 'atrule', /^container$/, guardContainer);
  changeAll(root, 'atrule', /keyframes$/, guardKeyframes);
  return root.toString().replaceAll('_NS_', '%NS%').replaceAll('_COMP_', '%COMP%');
}
