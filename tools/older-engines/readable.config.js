/**
 * Finds in the built scripts and styles what the browsers of `.browserslistrc` can't read and nothing plain stands in for:
 * `eslint --config tools/older-engines/readable.config.js dist/quilvo/browser`
 */
import css from '@eslint/css';
import { stylesOf } from './styles-in-scripts.mjs';

const readable = (sheet) => sheet.replaceAll('%NS%', '').replaceAll('%COMP%', 'component');

/** The year in which the last of these browsers came out. */
const available = 2020;

/** Features that the browsers know all the same, or that they pass over without harm. */
const harmless = {
  allowAtRules: ['container', 'property', 'starting-style'],
  allowFunctions: ['anchor', 'fit-content'],
  allowMediaConditions: ['device-height', 'device-width', 'forced-colors'],
  allowProperties: [
    'accent-color',
    'anchor-name',
    'anchor-scope',
    'appearance',
    'backdrop-filter',
    'border-block',
    'clip',
    'color-adjust',
    'color-scheme',
    'contain',
    'contain-intrinsic-block-size',
    'contain-intrinsic-size',
    'content-visibility',
    'font-synthesis',
    'forced-color-adjust',
    'mask-image',
    'mask-position',
    'mask-repeat',
    'outline',
    'overflow-anchor',
    'overscroll-behavior',
    'overscroll-behavior-x',
    'print-color-adjust',
    'reading-flow',
    'resize',
    'scroll-behavior',
    'scroll-margin-block',
    'scroll-margin-block-start',
    'scroll-padding-block-start',
    'scrollbar-color',
    'scrollbar-width',
    'text-size-adjust',
    'text-wrap',
    'user-select',
    'zoom',
  ],
  allowPropertyValues: {
    'align-content': ['start'],
    'align-items': ['safe'],
    'align-self': ['start', 'end'],
    'inline-size': ['fit-content'],
    'min-height': ['fit-content'],
    'mix-blend-mode': ['plus-lighter'],
    'overflow-wrap': ['anywhere'],
    'touch-action': ['pinch-zoom'],
    'word-break': ['break-word'],
  },
  // For selectors with a function or a state, the build has put other rules in front.
  allowSelectors: ['autofill', 'backdrop', 'focus-visible', 'fullscreen', 'has', 'is', 'marker', 'selection', 'where'],
};

export default [
  {
    files: ['**/*.js'],
    processor: {
      preprocess: (script) =>
        stylesOf(script).map((sheet, index) => ({ text: readable(sheet), filename: `${index}.css` })),
      postprocess: (messages) => messages.flat(),
    },
  },
  {
    files: ['**/*.css'],
    plugins: { css },
    language: 'css/css',
    languageOptions: { tolerant: true },
    rules: { 'css/use-baseline': ['error', { available, ...harmless }] },
  },
];
