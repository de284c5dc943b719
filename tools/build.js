/** Builds what the platform serves: the front-end's scripts and each application's style sheets. */
import { build } from 'vite';
import { root } from './install.js';
import { buildBookmarklets } from './bookmarklets.ts';
import { buildStyles } from './styles.ts';

buildStyles();
await build({ configFile: `${root}vite.config.ts`, logLevel: 'warn' });
await buildBookmarklets();
