/*
 * Brings up the development setup on two neighbouring ports, the client on the first and the local
 * service on the next. The ports are probed, then styles and texts are written, and only then do
 * both child processes start, since the client is built from what was written. The two children
 * end together through `stop`. The client's output is piped, so that the accounts are printed once
 * it reports that it serves.
 */
import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { ensureInstalled, root } from './install.mjs';

// Static imports load before any statement runs. Modules that need installed packages, such as
// styles.mjs with sass, are therefore imported dynamically below this call.
ensureInstalled();

/**
 * As a number, PORT=4300 gives the service 4301; as a string, adding 1 would give 43001.
 */
const port = Number(process.env.PORT ?? 4200);
const servicePort = port + 1;

const isFree = (candidate) =>
  new Promise((resolve) => {
    // Any error counts as taken. The answer waits for the probe to close, so that it doesn't hold
    // the port itself.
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

await import('./styles.mjs');
const { gatherTexts } = await import('./texts.mjs');
gatherTexts();
let gathering;
watch(join(root, 'src/texts'), () => {
  clearTimeout(gathering);
  // Events less than 200 ms apart lead to one gathering. A file saved with broken JSON is only
  // reported, and en.json stays as it was.
  gathering = setTimeout(() => {
    try {
      gatherTexts();
    } catch (error) {
      console.error(error.message);
    }
  }, 200);
});

const service = spawn('node', ['local-service/main.ts'], {
  cwd: root,
  stdio: 'inherit',
  env: { ...process.env, PORT: String(servicePort) },
});
const ng = 'node_modules/@angular/cli/bin/ng.js';
const client = spawn('node', [ng, 'serve', '--port', String(port), '--host', 'localhost'], {
  cwd: root,
  stdio: ['ignore', 'pipe', 'inherit'],
});
const children = [service, client];

let stopping = false;
function stop(code) {
  // Killing the children makes their exit handlers call this again; the first code has to stand.
  if (stopping) return;
  stopping = true;
  for (const child of children) child.kill();
  process.exitCode = code;
  // The watcher on the texts keeps the process alive, so this timer ends it.
  setTimeout(() => process.exit(code), 3000).unref();
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(0));
// The code is null when a signal ended the child, which counts as 1.
for (const child of children) child.on('exit', (code) => stop(code ?? 1));

const { demoAccounts } = await import('../local-service/demo-accounts.ts');
const seeds = await (await import('../local-service/demo/demo.ts')).loadSeeds();
const accounts = [...demoAccounts, ...seeds.flatMap((seed) => seed.accounts ?? [])];

/** The demo accounts in columns, with what to choose and type on the sign-in page. */
function accountTable() {
  const rows = accounts.map(({ who, organisation, name, password, pin }) => [who, organisation, name, password, pin]);
  const all = [['who', 'school, family or tutor', 'user name or e-mail', 'password', 'PIN'], ...rows];
  // Headings count towards the widths too. Every cell must be a string.
  const widths = all[0].map((_, column) => Math.max(...all.map((row) => row[column].length)));
  return all.map((row) => '  ' + row.map((cell, column) => cell.padEnd(widths[column] + 2)).join('')).join('\n');
}

let announced = false;
client.stdout.on('data', (chunk) => {
  const text = String(chunk);
  if (/error/i.test(text)) process.stdout.write(text);
  if (announced || !/Watch mode enabled|Local:/.test(text)) return;
  announced = true;
  console.log(
    `\nQuilvo is at http://localhost:${port}\n\nSign in with one of these:\n\n${accountTable()}\n\nWhat the service mails lies at http://127.0.0.1:${servicePort}/mailbox\n\nCtrl-C ends it.`,
  );
});
