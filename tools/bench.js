/** `npm run bench`: takes every measurement in `tools/bench`, or those that are named, and prints what it finds. */
import { build, installPackages, run } from './install.js';

installPackages();
build();
run(process.execPath, ['--import', 'tsx', 'tools/bench/run.ts', ...process.argv.slice(2)]);
