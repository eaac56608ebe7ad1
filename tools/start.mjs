import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { ensureInstalled, root } from './install.mjs';

ensureInstalled();

const port = Number(process.env.PORT ?? 4200);
const servicePort = port + 1;

const isFree = (candidate) =>
  new Promise((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(false))
      .once('listening', () => probe.close(() => resolve(true)))
      .listen(candidate, '127.0.0.1');
  });

for (const candidate of [port, servicePort]) {
  if (!(await isFree(candidate))) {
    console.error(
      `Port ${candidate} is taken. Stop what runs there, or choose another: PORT=${port + 100} npm start (the port after it is used too).`,
    );
    process.exit(1);
  }
}

const { gatherTexts } = await import('./texts.mjs');
gatherTexts();
let gathering;
watch(join(root, 'src/texts'), () => {
  clearTimeout(gathering);
  gathering = setTimeout(() => {
    try {
      gatherTexts();
    } catch (error) {
      console.error(error.message);
    }
  }, 200);
});

const children = [
  spawn('node', ['local-service/main.ts'], {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, PORT: String(servicePort) },
  }),
  spawn('node', ['node_modules/@angular/cli/bin/ng.js', 'serve', '--port', String(port), '--host', 'localhost'], {
    cwd: root,
    stdio: ['ignore', 'pipe', 'inherit'],
  }),
];

let stopping = false;
function stop(code) {
  if (stopping) return;
  stopping = true;
  for (const child of children) child.kill();
  process.exitCode = code;
  setTimeout(() => process.exit(code), 3000).unref();
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(0));
for (const child of children) child.on('exit', (code) => stop(code ?? 1));

const { demoAccounts } = await import('../local-service/demo-accounts.ts').catch(() => ({ demoAccounts: [] }));

let announced = false;
children[1].stdout.on('data', (chunk) => {
  const text = String(chunk);
  if (/error/i.test(text) || announced) process.stdout.write(text);
  if (announced || !/Watch mode enabled|Local:/.test(text)) return;
  announced = true;
  console.log(`\nQuilvo is at http://localhost:${port}\n`);
  if (demoAccounts.length) {
    console.log('Sign in with one of these:');
    console.table(demoAccounts);
  }
  console.log('Ctrl-C ends it.');
});
