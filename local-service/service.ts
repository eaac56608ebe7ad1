import { createRequire } from 'node:module';
import type * as Server from '#local/server';

export type Service = Server.Service;

export function startService(options: Server.ServiceOptions = {}): Promise<Service> {
  // The server finds its calls in folders, so Node must load it, also where the caller is a bundled unit test.
  const { serve } = createRequire(import.meta.url)('#local/server') as typeof Server;
  return serve(options);
}
