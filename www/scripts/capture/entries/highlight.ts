import { findBasePath, findScripts, scriptPattern } from '../common/script-address';
import { Highlighter } from '../highlight/highlighter';

declare global {
  /** The header that the platform sets before it loads this script, and from then on the highlighter. */
  var qivGmil: Partial<Highlighter> | undefined;
}

const address = scriptPattern('highlight');
const highlighter = Object.assign(
  new Highlighter(),
  { korvane_url: findBasePath(address) || '' },
  window.qivGmil,
);
window.qivGmil = highlighter;
for (const script of findScripts(address)) script.remove();
if (highlighter.concepts.length > 0) highlighter.run();
