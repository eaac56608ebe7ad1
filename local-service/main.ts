import { serve } from '@hono/node-server';
import { Hono } from 'hono';

const app = new Hono();

app.notFound((context) => {
  console.warn(`No answer for ${context.req.method} ${context.req.path}`);
  return context.json({ error: 'notFound' }, 404);
});

const port = Number(process.env['PORT'] ?? 4201);
serve({ fetch: app.fetch, port, hostname: '127.0.0.1' });
