import { createRequire } from 'node:module';
import type { WorldOptions } from '#local/demo/demo';
import type { Fault } from '#local/http/faults';
import type * as Server from '#local/server';

export interface ServiceOptions {
  /** 0 takes a free one */
  readonly port?: number;
  /** how long a session lasts */
  readonly sessionSeconds?: number;
  /** no word in the terminal about unknown calls */
  readonly quiet?: boolean;
  /** whether pupils of the demo world join live games; they do unless it is false */
  readonly companions?: boolean;
}

export interface Service {
  readonly port: number;
  readonly url: string;
  /** Starts again from the demo world; sessions stay valid. */
  reset(options?: WorldOptions): void;
  /** Makes the next matching calls fail. */
  fault(fault: Fault): void;
  /** Moves the service's clock. */
  advance(ms: number): void;
  close(): Promise<void>;
}

export function startService(options: ServiceOptions = {}): Promise<Service> {
  // The server finds its calls in folders, so Node must load it, also where the caller is a bundled unit test.
  const { serve } = createRequire(import.meta.url)('#local/server') as typeof Server;
  return serve(options);
}
