/** Which area may import which. Each area may always import itself and what stands before it in `order`. */
const order = [
  'core',
  'kit',
  'shell',
  'auth',
  'game',
  'play',
  'stats',
  'shop',
  'tournaments',
  'competitions',
  'events',
  'school',
  'family',
  'settings',
  'commerce',
  'staff',
];

const upward = order.slice(0, -1).map((area, index) => ({
  name: `${area}-imports-upward`,
  comment: `src/app/${area} may not import ${order.slice(index + 1).join(', ')}. Ask for it late with injectAsync(() => import('…')), or declare an abstract class here and bind it in app.config.ts.`,
  severity: 'error',
  from: { path: `^src/app/${area}/`, pathNot: '\\.spec\\.ts$' },
  to: { path: `^src/app/(${order.slice(index + 1).join('|')})/`, dependencyTypesNot: ['dynamic-import'] },
}));

module.exports = {
  forbidden: [
    ...upward,
    {
      name: 'no-circles',
      comment: 'These files import each other. Move what both need into a file of its own, or load one of them late.',
      severity: 'error',
      from: {},
      to: { circular: true, viaOnly: { dependencyTypesNot: ['dynamic-import', 'type-only'] } },
    },
    {
      name: 'local-service-imports-one-way',
      comment: 'These files import each other. Records lie in world/records.ts, and the world knows only them.',
      severity: 'error',
      from: { path: '^local-service/' },
      to: { circular: true, viaOnly: { dependencyTypesNot: ['dynamic-import'] } },
    },
    {
      name: 'local-service-stays-pure',
      comment: 'The local service runs on Node: what it imports from the client may not import Angular.',
      severity: 'error',
      from: { path: '^local-service/' },
      to: { path: '@angular/', reachable: true },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.spec.json' },
    enhancedResolveOptions: {
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'node', 'default', 'types'],
      extensions: ['.ts', '.js', '.mjs', '.json'],
    },
  },
};
