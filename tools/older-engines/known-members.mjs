/**
 * A lint rule that finds what the browsers of `.browserslistrc` lack while the client runs: members of the browser's own
 * objects, states in selectors, and the styles and attributes that templates and code set. The build looks after syntax
 * and style sheets.
 */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import browserslist from 'browserslist';

const data = fileURLToPath(import.meta.resolve('@mdn/browser-compat-data'));
const { api, css, html, javascript } = JSON.parse(readFileSync(data, 'utf8'));
const groups = {
  ...javascript.builtins.Intl,
  ...javascript.builtins,
  ...api,
  ReadonlyArray: javascript.builtins.Array,
};

/** What `src/app/core/platform/older-engines.ts` adds. */
const supplied = [
  'AbortSignal.timeout',
  'AbortSignal.throwIfAborted',
  'Array.at',
  'Array.findLast',
  'Array.findLastIndex',
  'Array.toReversed',
  'Array.toSorted',
  'Array.toSpliced',
  'Array.with',
  'CanvasRenderingContext2D.roundRect',
  'Element.replaceChildren',
  'HTMLDialogElement.close',
  'HTMLDialogElement.showModal',
  'HTMLElement.inert',
  'Error.cause',
  'ImageBitmap.close',
  'ImageBitmap.height',
  'ImageBitmap.width',
  'Object.hasOwn',
  'Performance.timeOrigin',
  'String.at',
  'URL.canParse',
  'createImageBitmap',
  'inert',
  'structuredClone',
];

/** What the client uses only where it is there, or what does no harm where it isn't. */
const optional = [
  'BeforeUnloadEvent.returnValue',
  'BroadcastChannel',
  'BroadcastChannel.close',
  'BroadcastChannel.postMessage',
  'CanvasRenderingContext2D.font',
  'CanvasRenderingContext2D.imageSmoothingQuality',
  'Clipboard.write',
  'ClipboardItem',
  'Crypto.randomUUID',
  'DisplayNames.of',
  'Document.exitFullscreen',
  'Document.fullscreenElement',
  'Document.fullscreenEnabled',
  'Element.requestFullscreen',
  'HTMLElement.popover',
  'HTMLElement.showPopover',
  'IDBFactory.open',
  'IDBTransaction.commit',
  'InputEvent.isComposing',
  'Intl.DisplayNames',
  'KeyboardEvent.repeat',
  'Location.ancestorOrigins',
  'LockManager.request',
  'Navigator.connection',
  'Navigator.locks',
  'Navigator.permissions',
  'Navigator.vibrate',
  'OffscreenCanvas',
  'OffscreenCanvas.convertToBlob',
  'OffscreenCanvas.width',
  'OffscreenCanvasRenderingContext2D.drawImage',
  'OffscreenCanvasRenderingContext2D.getImageData',
  'PerformanceNavigationTiming.type',
  'PermissionStatus.state',
  'Permissions.query',
  'SpeechRecognitionResult.isFinal',
  'SpeechRecognitionResultList.length',
  'Touch.clientX',
  'TouchEvent.changedTouches',
  'TouchEvent.touches',
  'accent-color',
  'autocapitalize',
  'image-set',
  'inputmode',
];

/** Names of browsers that differ in the data. */
const namesInData = { ios_saf: 'safari_ios' };
const oldest = browserslist(undefined, { path: import.meta.dirname }).map((browser) => {
  const [name, version] = browser.split(' ');
  return { name: namesInData[name] ?? name, version: parseFloat(version) };
});

/** The browsers that lack a feature; none where nothing is known of it. */
function lacking(feature) {
  return oldest.filter(({ name, version }) => {
    const ways = [feature?.__compat?.support[name] ?? []].flat();
    const isKnown = ({ version_added: since, version_removed: until, flags, prefix, alternative_name: other }) =>
      since && !until && !flags && !prefix && !other && parseFloat(since.replace('≤', '')) <= version;
    return ways.length > 0 && !ways.some(isKnown);
  });
}

/** What style values can call, by its name. */
const styleFunctions = { ...css.types.image, ...css.types.color };
/** Styles whose names the client's own records have too. */
const wordsOfOthers = ['alt', 'd', 'page', 'size'];
const inKebabCase = (name) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

const lookups = ['matches', 'closest', 'querySelector', 'querySelectorAll'];
/** A template's binding that sets a style. */
const STYLE = 3;

export const knownMembers = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      lacks:
        '{{name}} is missing in {{browsers}}: add it to core/platform/older-engines.ts, or ask whether it is there, and say so in tools/older-engines/known-members.mjs.',
    },
  },
  create(context) {
    const { program, esTreeNodeToTSNodeMap: nodes } = context.sourceCode.parserServices;
    const checker = program?.getTypeChecker();

    function check(node, name, feature) {
      const browsers = supplied.includes(name) || optional.includes(name) ? [] : lacking(feature);
      if (!browsers.length) return;
      const listed = browsers.map((browser) => `${browser.name} ${browser.version}`).join(', ');
      context.report({ loc: node.loc, messageId: 'lacks', data: { name, browsers: listed } });
    }

    /** The member's owner among the browser's own objects: its type, or one that this extends. */
    function ownerOf(type, member) {
      for (const part of type.isUnionOrIntersection() ? type.types : [type]) {
        const { symbol } = checker.getApparentType(part);
        const isOwn = symbol?.declarations?.some((one) => program.isSourceFileDefaultLibrary(one.getSourceFile()));
        if (isOwn && groups[symbol.name]?.[member]) return symbol.name;
        for (const base of part.isClassOrInterface() ? checker.getBaseTypes(part) : []) {
          const owner = ownerOf(base, member);
          if (owner) return owner;
        }
      }
      return undefined;
    }

    /** The build lowers a component's own sheet, and its host's styles are its template's. */
    const isOfComponent = (node) => context.sourceCode.getAncestors(node).some(({ type }) => type === 'Decorator');

    /** A text that may become a style's value. */
    function checkText(node, text) {
      if (isOfComponent(node)) return;
      for (const [, name] of text.matchAll(/(?<![\w-])([a-z-]+)\(/g)) check(node, name, styleFunctions[name]);
    }

    function checkMember({ object, property, parent }) {
      const member = property.name;
      const own = globals.has(object) ? groups[object.name] : undefined;
      const ofItself = own?.[`${member}_static`] ?? own?.[member];
      const owner = ofItself ? object.name : ownerOf(checker.getTypeAtLocation(nodes.get(object)), member);
      if (owner)
        check(property, `${owner === 'ReadonlyArray' ? 'Array' : owner}.${member}`, ofItself ?? groups[owner][member]);
      if (parent.callee !== property.parent || !lookups.includes(member)) return;
      const [selector] = parent.arguments;
      for (const [state, name] of String(selector?.value ?? '').matchAll(/:([a-z-]+)/g))
        check(selector, state, css.selectors[name]);
    }

    let globals;
    if (!checker) {
      return {
        'BoundAttribute, TextAttribute'(attribute) {
          const isStyle = attribute.__originalType === STYLE;
          check(attribute, attribute.name, (isStyle ? css.properties : html.global_attributes)[attribute.name]);
        },
      };
    }
    return {
      Program(root) {
        const scope = context.sourceCode.getScope(root);
        const known = scope.variables.filter(({ defs }) => !defs.length).flatMap(({ references }) => references);
        const named = [...known, ...scope.through].map(({ identifier }) => identifier);
        globals = new Set(named.filter(({ parent }) => !parent.type.startsWith('TS')));
        for (const node of globals) check(node, node.name, groups[node.name]);
      },
      'MemberExpression[computed=false]': checkMember,
      Literal: (node) => checkText(node, String(node.value)),
      TemplateElement: (node) => checkText(node, node.value.raw),
      'ObjectExpression > Property'({ key, value }) {
        const isText = value.type === 'TemplateLiteral' || typeof value.value === 'string';
        const name = inKebabCase(String(key.name ?? key.value));
        if (isText && !isOfComponent(key) && !wordsOfOthers.includes(name)) check(key, name, css.properties[name]);
      },
    };
  },
};
