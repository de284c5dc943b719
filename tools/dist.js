/** `npm run build`: installs what is missing, and builds. */
import { build, installPackages } from './install.js';

installPackages();
build();
console.log('Korvane is built in dist/. docs/deploying.md tells how to serve it.');
