import { globSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('.', import.meta.url));

/** Loads all files in and below a folder of the service, and gives what they export, in the order of their paths. */
export async function modulesIn<Module>(folder: string): Promise<{ path: string; exported: Module }[]> {
  const paths = globSync(`${folder}/**/*.ts`, { cwd: root, exclude: ['**/*.spec.ts'] })
    .map((path) => path.replaceAll('\\', '/').slice(0, -'.ts'.length))
    .sort();
  return Promise.all(paths.map(async (path) => ({ path, exported: (await import(`#local/${path}`)) as Module })));
}
