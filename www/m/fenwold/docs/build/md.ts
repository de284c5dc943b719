import MarkdownIt from 'markdown-it';
import code from './md-plugin-code.ts';
import containers from './md-plugin-containers.ts';
import image from './md-plugin-image.ts';
import link from './md-plugin-link.ts';

/** Turns the site's pages into templates: what stands in them as markup, components included, stays as it is. */
const md = new MarkdownIt({ html: true, linkify: false, typographer: true })
  .use(link)
  .use(image)
  .use(containers)
  .use(code);

export default md;
