import { type IncomingMessage, type Server } from 'node:http';
import { type AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { cors } from 'hono/cors';
import { answerLegacy, answerRest } from '#local/http/answer';
import { type Calls, type Handler, Refusal } from '#local/http/calls';
import { type Fault, Faults } from '#local/http/faults';
import { Sessions } from '#local/http/sessions';
import { legacyFamilies, restFamilies } from '#local/families';
import { LiveStages } from '#local/live/stages';
import { createWorld } from '#local/demo/demo';
import { mailbox } from '#local/world/mail';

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
  reset(): void;
  /** Makes the next matching calls fail. */
  fault(fault: Fault): void;
  /** Moves the service's clock. */
  advance(ms: number): void;
  close(): Promise<void>;
}

const localPage = /^https?:\/\/([\w-]+\.)?localhost(:\d+)?$|^https?:\/\/127\.0\.0\.1(:\d+)?$/;

export async function startService(options: ServiceOptions = {}): Promise<Service> {
  let world = createWorld();
  const faults = new Faults();
  const sessions = new Sessions(() => world.now(), options.sessionSeconds);
  const app = new Hono<{ Bindings: { incoming: IncomingMessage } }>();

  app.use(
    cors({
      origin: (origin) => (localPage.test(origin) ? origin : null),
      exposeHeaders: ['dv_country', 'Content-Type', 'Content-Disposition'],
      maxAge: 600,
    }),
  );

  app.use(async (context, next) => {
    await next();
    context.header('dv_country', 'GB');
  });

  app.get('/mailbox', (context) => context.html(mailbox(world.mails)));
  app.post('/control/reset', (context) => {
    reset();
    return context.json({ ok: true });
  });
  app.post('/control/fault', async (context) => {
    faults.add(await context.req.json<Fault>());
    return context.json({ ok: true });
  });
  app.post('/control/advance', async (context) => {
    world.advance((await context.req.json<{ ms: number }>()).ms);
    return context.json({ ok: true });
  });

  app.use(async (context, next) => {
    const fault = faults.take(context.req.path);
    if (!fault) return next();
    if (typeof fault.how === 'number') return context.json(fault.body ?? { error: 'fault' }, fault.how as 500);
    if (fault.how === 'lose') await next();
    // the socket itself: a request that has been read to its end no longer takes its connection with it
    if (fault.how !== 'hang') context.env.incoming.socket.destroy();
    return new Promise<never>(() => undefined);
  });

  for (const [base, families] of Object.entries(restFamilies)) {
    for (const [name, handler] of entries(families)) {
      const [method, path] = name.split(' ') as [string, string];
      app.on(method, `/${base}/${path}`, (context) => answerRest(context, handler, world, sessions));
    }
  }

  const functions = new Map(entries(legacyFamilies));
  const answerFunction = (context: Context, name: string) => {
    const handler = functions.get(name);
    return handler ? answerLegacy(context, handler, world, sessions) : context.notFound();
  };
  app.post('/legacy/apiV3/a/e/:namespace/f/:function', (context) =>
    answerFunction(context, `${context.req.param('namespace')}/${context.req.param('function')}`),
  );
  app.post('/legacy/api/request2/e/null/f/:function', (context) =>
    answerFunction(context, `request2/${context.req.param('function')}`),
  );

  // Files of the older request form name their function in the body alone.
  app.on('POST', ['/legacy/api/request', '/legacy/api/request2'], async (context) => {
    const { func } = JSON.parse(await context.req.text()) as { func?: string };
    return answerFunction(context, `request2/${func}`);
  });

  app.notFound((context) => {
    if (!options.quiet) console.warn(`No answer for ${context.req.method} ${context.req.path}`);
    return context.json({ error: 'unknownCall' }, 404);
  });
  app.onError((failure, context) => {
    if (failure instanceof Refusal) return context.json(failure.body, failure.status as 400);
    console.error(`${context.req.method} ${context.req.path}:`, failure);
    return context.json({ error: 'serverError' }, 500);
  });

  const server = createAdaptorServer({ fetch: app.fetch }) as Server;
  const stages = new LiveStages(server, sessions, () => world, options.companions ?? true);
  function reset() {
    world = createWorld();
    faults.clear();
    stages.reset();
  }
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(options.port ?? 0, '127.0.0.1', resolve);
  });
  const { port } = server.address() as AddressInfo;
  return {
    port,
    url: `http://127.0.0.1:${port}`,
    reset,
    fault: (fault) => faults.add(fault),
    advance: (ms) => world.advance(ms),
    close: async () => {
      server.closeAllConnections();
      await stages.close();
    },
  };
}

function entries(families: readonly Calls[]): [string, Handler][] {
  return families.flatMap((family) => Object.entries(family));
}
