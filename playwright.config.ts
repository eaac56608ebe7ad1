import { defineConfig, devices } from '@playwright/test';
import { ensureChromium } from './tools/chromium.mjs';

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  workers: 4,
  timeout: 180_000,
  expect: { timeout: 20_000 },
  // a crowded machine may lose a race; `npm test` names whatever passed only at the second try
  retries: 1,
  reporter: [['list'], ['json', { outputFile: 'test-results/journeys.json' }]],
  use: {
    ...devices['Desktop Chrome'],
    // says which step waits in vain, long before the journey's own time is up
    actionTimeout: 60_000,
    channel: undefined,
    launchOptions: { executablePath: ensureChromium(), args: ['--disable-gpu'] },
    // recording costs as much as the journey itself; `--trace=on` asks for it
    trace: 'on-first-retry',
    screenshot: 'only-on-failure',
  },
});
