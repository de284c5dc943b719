/** Builds all that a platform serves of the client into `dist`. */
import { build } from 'vite';
import { root } from './install.js';
import { buildBookmarklets } from './bookmarklets.ts';
import { furtherLicenses, writeLicenses } from './licenses.ts';
import { buildPhone } from './phone.ts';
import { copyPictures } from './pictures.ts';
import { buildStyles } from './styles.ts';
import { buildTexts } from './texts.ts';
import { buildUnitScripts } from './unit-scripts.ts';

// The steps run strictly one after the other, and one that throws ends the build with the later
// ones undone.
buildStyles();
await buildTexts();
await build({ configFile: `${root}vite.config.ts`, logLevel: 'warn' });
writeLicenses('dist/www', furtherLicenses);
copyPictures();
buildUnitScripts();
// Leaves dist/scripts unemptied, so scripts already there stay unless a bookmarklet has the same
// name.
await buildBookmarklets();
await buildPhone();
