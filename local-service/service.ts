import { createRequire } from 'node:module';
import type * as Server from '#local/server';

export type Service = Server.Service;

export function startService(options: Server.ServiceOptions = {}): Promise<Service> {
  // The server finds its calls in folders, which only Node can load, so a bundled unit test must not bundle it.
  const { serve } = createRequire(import.meta.url)('#local/server') as typeof Server;
  return serve(options);
}
