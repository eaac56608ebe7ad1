import { type IncomingMessage, type Server } from 'node:http';
import { type AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { answerLegacy, answerRest } from '#local/http/answer';
import { localOrigin, Refusal } from '#local/http/calls';
import { type Directory, directoryOf, isCalls } from '#local/http/directory';
import { type Fault, Faults } from '#local/http/faults';
import { Sessions } from '#local/http/sessions';
import { LiveStages } from '#local/live/stages';
import { createWorld, loadSeeds, type WorldOptions } from '#local/demo/demo';
import { modulesIn } from '#local/modules';
import { mailbox } from '#local/world/mail';

export interface ServiceOptions {
  /** 0 takes a free one */
  readonly port?: number;
  /** No word in the terminal about unknown calls. */
  readonly quiet?: boolean;
  /** Whether pupils of the demo world join live games; they do unless it is false. */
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

/** The folders of the back ends. Each gives its name to the addresses of its calls. */
const bases = ['account', 'cogwick', 'cogwick-auth', 'content', 'legacy', 'podium', 'user', 'vaultline'];

export async function serve(options: ServiceOptions): Promise<Service> {
  const [directory, seeds] = await Promise.all([findCalls(), loadSeeds()]);
  let world = createWorld(seeds);
  const faults = new Faults();
  const unknownCalls: string[] = [];
  const sessions = new Sessions(() => world.now());
  const app = new Hono<{ Bindings: { incoming: IncomingMessage } }>();

  app.use(
    cors({
      origin: (origin) => (localOrigin.test(origin) ? origin : null),
      exposeHeaders: ['dv_country', 'Content-Type', 'Content-Disposition'],
      maxAge: 600,
    }),
  );

  app.use(compress());

  app.use(async (context, next) => {
    await next();
    // Tells the client from which country it is used.
    context.header('dv_country', 'GB');
  });

  // Browsers ask for an icon with every page of this service that they show.
  app.get('/favicon.ico', (context) => context.body(null, 204));
  app.get('/mailbox', (context) => context.html(mailbox(world.mails, context.req.url)));
  app.post('/control/reset', async (context) => {
    reset(JSON.parse((await context.req.text()) || '{}') as WorldOptions);
    return context.json({ ok: true });
  });
  app.get('/control/unknown', (context) => context.json(unknownCalls.splice(0)));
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
    if (typeof fault.how === 'number') return context.json(fault.body ?? { error: 'fault' }, fault.how);
    if (fault.how === 'lose') await next();
    // The socket is destroyed itself, for a request that has been read to its end no longer takes its connection with
    // it.
    if (fault.how !== 'hang') context.env.incoming.socket.destroy();
    return new Promise<never>(() => undefined);
  });

  for (const { method, address, handler } of directory.rest) {
    app.on(method, address, (context) => answerRest(context, handler, world, sessions));
  }

  const answerFunction = (context: Context, name: string) => {
    const handler = directory.legacy.get(name);
    return handler ? answerLegacy(context, handler, world, sessions) : context.notFound();
  };
  app.post('/legacy/apiV3/a/e/:namespace/f/:function', (context) =>
    answerFunction(context, `${context.req.param('namespace')}/${context.req.param('function')}`),
  );
  app.post('/legacy/api/request2/e/null/f/:function', (context) =>
    answerFunction(context, `request2/${context.req.param('function')}`),
  );

  // Where the answer is a file, the older request form names its function in the body and not in the address.
  app.on('POST', ['/legacy/api/request', '/legacy/api/request2'], async (context) => {
    const { func } = JSON.parse(await context.req.text()) as { func?: string };
    return answerFunction(context, `request2/${func}`);
  });

  app.notFound((context) => {
    const call = `${context.req.method} ${context.req.path}`;
    unknownCalls.push(call);
    if (!options.quiet) console.warn(`No answer for ${call}`);
    return context.json({ error: 'unknownCall' }, 404);
  });
  app.onError((failure, context) => {
    if (failure instanceof Refusal) return context.json(failure.body, failure.status);
    console.error(`${context.req.method} ${context.req.path}:`, failure);
    return context.json({ error: 'serverError' }, 500);
  });

  const server = createAdaptorServer({ fetch: app.fetch }) as Server;
  const stages = new LiveStages(server, sessions, () => world, options.companions ?? true);
  function reset(size?: WorldOptions) {
    world = createWorld(seeds, size);
    unknownCalls.length = 0;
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

/** Every record of calls that a file in the folder of a base exports. */
async function findCalls(): Promise<Directory> {
  const modules = (await Promise.all(bases.map((base) => modulesIn<object>(base)))).flat();
  return directoryOf(
    modules.flatMap(({ path, exported }) =>
      Object.values(exported)
        .filter(isCalls)
        .map((calls) => ({ path, calls })),
    ),
  );
}
