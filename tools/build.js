/** Builds what the platform serves: the front-end's scripts, each application's style sheets, and the phone app. */
import { build } from 'vite';
import { root } from './install.js';
import { buildBookmarklets } from './bookmarklets.ts';
import { buildPhone } from './phone.ts';
import { buildStyles } from './styles.ts';

buildStyles();
await build({ configFile: `${root}vite.config.ts`, logLevel: 'warn' });
await buildBookmarklets();
await buildPhone();
