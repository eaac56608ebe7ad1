// What the local service's two reading voices say when they are tried. Run: npx node tools/assets/voice-samples.mjs
// Needs espeak-ng and lame.
import { execFileSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';

const folder = join(import.meta.dirname, '../../local-service/content/voice-samples');
mkdirSync(folder, { recursive: true });
for (const [name, voice] of Object.entries({ wynn: 'en-gb+m3', orla: 'en-gb+f3' })) {
  const input = execFileSync('espeak-ng', ['-v', voice, '-s', '135', '--stdout', 'seven times eight']);
  execFileSync('lame', ['--quiet', '-b', '32', '-', join(folder, `${name}.mp3`)], { input });
}
