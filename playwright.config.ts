import { defineConfig } from '@playwright/test';
import { chromium } from './tools/chromium.js';

export default defineConfig({
  testDir: './tests/browser',
  outputDir: './test-results',
  fullyParallel: true,
  workers: '60%',
  retries: 0,
  // A busy machine takes its time; a test that passes never waits for these.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  reporter: process.env.CI ? 'dot' : 'list',
  use: {
    viewport: { width: 1280, height: 800 },
    actionTimeout: 30_000,
    launchOptions: {
      executablePath: chromium(),
      args: ['--disable-background-networking', '--disable-quic', '--no-first-run', '--disable-sync'],
    },
  },
});
