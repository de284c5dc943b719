/** `npm run bench`: takes every measurement in `tools/bench` and prints what it finds. */
import { chromium } from './chromium.js';
import { installPackages, run } from './install.js';

installPackages();
run(process.execPath, ['--import', 'tsx', 'tools/bench/run.ts'], { CHROMIUM: chromium() });
