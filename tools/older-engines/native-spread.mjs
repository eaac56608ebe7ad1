/**
 * `ng build` replaces `{ ...one }` by a helper function, since V8 once had trouble with it. In all browsers that the
 * start page lets in, the helper is the slow one: small objects are copied some thirty times faster without. Loaded
 * before `ng build`, this leaves them as they are written.
 */
import builder from '../../node_modules/@angular/build/src/tools/esbuild/utils.js';

const spread = 'object-rest-spread';
const { getFeatureSupport } = builder;
if (getFeatureSupport(true)[spread] !== false)
  throw new Error('ng build keeps spreads by now: native-spread.mjs can go');

builder.getFeatureSupport = (...options) => ({ ...getFeatureSupport(...options), [spread]: true });
