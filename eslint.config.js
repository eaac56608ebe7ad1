/*
 * Sets up linting for the whole program as one ordered list of blocks, each applying to the files
 * that its globs match. The constants above the export are pieces of rule options: import patterns
 * that some folders may not use, and a local plugin. Where two blocks set the same rule for a
 * file, the later block's options replace the earlier ones and are not merged, so the order of the
 * blocks matters and a stricter block must repeat what it keeps.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import { knownMembers } from './tools/older-engines/known-members.mjs';

/**
 * Each entry bans one name from the modules that its `group` globs match, so other imports from
 * them stay allowed. The `map` gives all entries the same message.
 */
const rawClients = [
  { group: ['@angular/common/http'], importNames: ['HttpClient'] },
  { group: ['**/nest.service'], importNames: ['NestService'] },
  { group: ['**/dv.api'], importNames: ['DvApi'] },
  { group: ['**/qlvo.api'], importNames: ['QlvoApi'] },
  { group: ['**/data.service'], importNames: ['DataService'] },
  { group: ['**/worded-calls.service'], importNames: ['WordedCallsService'] },
].map((client) => ({ ...client, message: 'A screen calls a typed method of an …Api class.' }));

/** What one lazy screen uses of a file that the first load needs too joins the first load: these bring all formats along. */
const heavyPipes = {
  group: ['@angular/common'],
  importNames: ['CommonModule', 'CurrencyPipe', 'DatePipe', 'DecimalPipe', 'PercentPipe', 'TitleCasePipe'],
  message: 'The pipes in kit/pipes/ and core/display/ do this without growing the first load.',
};

const lateServices = {
  group: ['@angular/core'],
  importNames: ['injectAsync'],
  message: 'The one in core/platform/ asks again after a failed fetch.',
};

/**
 * Only `MatDialog` itself is barred, so types such as `MatDialogRef` can still be imported. The
 * block for `dialog.service.ts` turns the whole rule off, which lifts the other patterns there
 * too.
 */
const rawDialogs = {
  group: ['@angular/material/dialog'],
  importNames: ['MatDialog'],
  message: 'DialogService opens dialogs: it holds off the second press of a double press.',
};

/**
 * Without `importNames` the whole import is refused. `../model/x` is an error, while `./x` in the
 * same folder is fine.
 */
const climbing = {
  group: ['../*'],
  message: 'Another folder is named from the top: `#app/…`, `#texts/…`, `#testing/…`.',
};

/**
 * The prefix `older` and the rule name `known` together make the id `older/known`. This piece
 * names no files; the last block spreads it in and limits it to `src`, without specs and testing
 * helpers.
 */
const olderEngines = { plugins: { older: { rules: { known: knownMembers } } }, rules: { 'older/known': 'error' } };

export default tseslint.config(
  { ignores: ['dist', '.angular', 'node_modules', 'public', 'test-results', 'playwright-report'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    // One project for all files: their types are read once.
    languageOptions: { parserOptions: { project: 'tsconfig.lint.json', tsconfigRootDir: import.meta.dirname } },
    rules: {
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@angular-eslint/component-selector': [
        'error',
        {
          type: ['element', 'attribute'],
          prefix: ['qlv', 'dv', 'dt', 'manage-qlvo', 'viru-builder', 'registration', 'page'],
          style: 'kebab-case',
        },
      ],
      '@angular-eslint/directive-selector': [
        'error',
        { type: 'attribute', prefix: ['qlv', 'dv', 'dt'], style: 'camelCase' },
      ],
      '@angular-eslint/no-output-on-prefix': 'off',
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'no-console': ['error', { allow: ['warn', 'error'] }],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    rules: { 'no-restricted-imports': ['error', { patterns: [climbing, heavyPipes, lateServices, rawDialogs] }] },
  },
  {
    files: ['src/app/**/*.{component,page,directive}.ts'],
    rules: {
      'no-restricted-imports': ['error', { patterns: [climbing, heavyPipes, lateServices, rawDialogs, ...rawClients] }],
    },
  },
  { files: ['src/app/kit/dialogs/dialog.service.ts'], rules: { 'no-restricted-imports': 'off' } },
  { files: ['tools/**', 'local-service/**', 'e2e/**'], rules: { 'no-console': 'off' } },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  { files: ['src/**/*.{ts,html}'], ignores: ['**/*.spec.ts', 'src/testing/**'], ...olderEngines },
);
