/**
 * English texts: src/texts/FAMILY.json holds each family of keys once.
 *   npm run texts          gathers them into public/assets/i18n/en.json
 *   npm run texts sort     puts the keys of every file in order
 *   npm run texts check    gathers, then finds keys that code uses and no file holds, and texts that are no ICU messages
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { root } from './install.mjs';

const textsFolder = join(root, 'src/texts');
const target = join(root, 'public/assets/i18n/en.json');

/**
 * The file name without its five characters `.json` becomes the top-level key. Sorting keeps the
 * order of en.json independent of the file system.
 */
const families = () =>
  readdirSync(textsFolder)
    .filter((file) => file.endsWith('.json'))
    .sort()
    .map((file) => ({ family: file.slice(0, -5), path: join(textsFolder, file) }));

const read = ({ family, path }) => {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch (error) {
    // The parser's message doesn't say which file is broken, so the path is put in front.
    throw new Error(`src/texts/${family}.json: ${error.message}`, { cause: error });
  }
};

/**
 * All families are read before anything is written, so a broken file leaves the previous en.json
 * in place.
 */
export function gatherTexts() {
  const table = Object.fromEntries(families().map((entry) => [entry.family, read(entry)]));
  mkdirSync(dirname(target), { recursive: true });
  writeFileSync(target, JSON.stringify(table));
  return table;
}

/**
 * Anything but a string is treated as a group and sorted at every depth. The fixed locale gives
 * the same order on every machine.
 */
const sorted = (value) =>
  typeof value === 'string'
    ? value
    : Object.fromEntries(
        Object.keys(value)
          .sort((a, b) => a.localeCompare(b, 'en'))
          .map((key) => [key, sorted(value[key])]),
      );

function sortTexts() {
  for (const entry of families()) writeFileSync(entry.path, JSON.stringify(sorted(read(entry)), null, 2) + '\n');
}

const sources = (folder) =>
  readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return sources(path);
    return /\.(ts|html)$/.test(entry.name) && !entry.name.endsWith('.spec.ts') ? [path] : [];
  });

/** The text or group under a dotted key. A part of a key may itself contain a dot. */
const lookUp = (table, key) => {
  // A text has no keys below it, and `in` would throw on a string.
  if (typeof table !== 'object') return undefined;
  if (key in table) return table[key];
  // Tries each dot as the end of the first part. For `a.b.c` in `{ 'a.b': { c: 'x' } }`, the group
  // `a` is undefined, then `a.b` is found and `c` looked up in it. A dead end moves on to the next
  // dot.
  for (let dot = key.indexOf('.'); dot > 0; dot = key.indexOf('.', dot + 1)) {
    const group = table[key.slice(0, dot)];
    const found = group === undefined ? undefined : lookUp(group, key.slice(dot + 1));
    if (found !== undefined) return found;
  }
  return undefined;
};

async function checkTexts() {
  const { parse } = await import('@formatjs/icu-messageformat-parser');
  const table = gatherTexts();
  const faults = [];

  const visit = (value, path) => {
    if (typeof value !== 'string') return Object.entries(value).forEach(([key, inner]) => visit(inner, [...path, key]));
    try {
      // With `ignoreTag`, markup in a text is read as plain characters.
      parse(value, { ignoreTag: true });
    } catch (error) {
      faults.push(`${path.join('.')}: not an ICU message (${error.message})`);
    }
  };
  visit(table, []);

  // Also matches the fixed start of a template: `grid.columns.${name}` yields `grid.columns.`,
  // whose final dot `expect` removes to look for the group.
  const literal = /(['"`])([A-Za-z][\w-]*(?:\.[\w-]+)+\.?)(?:\1|\$\{)/g;
  const piped = /(['"])([^'"\s]+)\1\s*\|\s*translate\b/g;
  for (const path of sources(join(root, 'src/app'))) {
    const code = readFileSync(path, 'utf8');
    const name = path.slice(root.length + 1);
    const expect = (key) => {
      const prefix = key.endsWith('.') ? key.slice(0, -1) : key;
      if (lookUp(table, prefix) === undefined) faults.push(`${name}: no text for "${key}"`);
    };
    for (const [, , key] of code.matchAll(piped)) expect(key);
    // Dotted literals may be something else, such as file names, so they are checked only if their
    // first part is a family. Keys piped to `translate` are checked in any case.
    for (const [, , key] of code.matchAll(literal)) if (key.split('.')[0] in table) expect(key);
  }
  // A key used twice in one file is reported once.
  return [...new Set(faults)];
}

// Holds only when this module is run directly; start.mjs imports it for `gatherTexts` alone.
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  if (process.argv[2] === 'sort') sortTexts();
  else if (process.argv[2] === 'check') {
    const faults = await checkTexts();
    if (faults.length) {
      console.error(faults.join('\n'));
      process.exitCode = 1;
    }
  } else gatherTexts();
}
