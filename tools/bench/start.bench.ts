/*
 * Opens each listed screen from cold and prints one line of figures for it. The table gives each
 * screen's address, the selector that tells when its content shows, and the aims it should meet.
 * The bench hands an entry to coldStart and pairs each number found with the aim of the same kind.
 */
import { coldStart, figure, withPlatform, type Start } from './cold-start';
import type { Bench } from './run';

/**
 * All are optional: where a screen names no aim, undefined goes to figure in its place.
 */
interface Aims {
  waits?: number;
  files?: number;
  kilobytes?: number;
  shift?: number;
  /** On a slow line, in seconds. */
  firstPaint?: number;
  slowTime?: number;
}

/**
 * Spread into the entries of several screens, so a change here moves the aims of them all. A value
 * written after the spread in an entry would win over it.
 */
const OFTEN_OPENED = { files: 40, shift: 0.1, firstPaint: 1.4 };

const SCREENS: Record<string, Start & Aims> = {
  home: { address: '/m/', shows: '.group-card', waits: 4, ...OFTEN_OPENED, kilobytes: 220, slowTime: 2.6 },
  topic: { address: '/m/#dashboards/3', shows: '.widget .doclist-item', waits: 4, ...OFTEN_OPENED },
  search: { address: '/m/#search?filters[query]=solar', shows: '.doclist-item', waits: 4, ...OFTEN_OPENED },
  document: {
    address: '/m/#capitalized-documents/1498',
    shows: '.article-content p',
    waits: 3,
    ...OFTEN_OPENED,
  },
  entity: { address: '/m/#entities/41', shows: '.entity-viewer', waits: 4, ...OFTEN_OPENED },
  // The home's weight, and 60 KB more.
  'module tabs': {
    address: '/index.php',
    shows: '.qivTab .module',
    waits: 4,
    kilobytes: 280,
    firstPaint: 1.4,
  },
  desk: { address: '/index.php?mod=diff', shows: '#list_article tr', firstPaint: 1.4 },
  contribute: { address: '/m/?ctr', shows: '.contribute-starter form', waits: 4, firstPaint: 1.4 },
  'newsletter wizard': {
    address: '/m/?krv#wizard/0',
    shows: '.newsletter-wizard .wizard-form',
    waits: 4,
    firstPaint: 1.4,
  },
};

const measure: Bench = (browser) =>
  withPlatform(async (origin) => {
    const lines = ['Cold starts, until the content shows:'];
    // One screen at a time, as starts running side by side would compete for the processor and the
    // line. The keys serve as labels in the output.
    for (const [name, screen] of Object.entries(SCREENS)) {
      const found = await coldStart(browser, origin, screen);
      const figures = [
        figure(found.waits, 'waits in a row', screen.waits, 1),
        figure(found.scriptFiles, 'script files', screen.files),
        figure(found.scriptKilobytes, 'KB compressed', screen.kilobytes),
        figure(found.layoutShift, 'layout shift', screen.shift, 2),
        `on a slow line ${figure(found.firstPaint, 's to the first paint', screen.firstPaint, 1)}`,
        figure(found.slowTime, 's to the content', screen.slowTime, 1),
      ];
      lines.push(`  ${name}: ${figures.join(', ')}`);
    }
    return lines;
  });

export default measure;
