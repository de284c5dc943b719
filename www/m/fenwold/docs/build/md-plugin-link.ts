/*
 * Overrides how markdown-it opens a link, renaming both of its tokens so that the default rule for
 * closing writes the matching end tag.
 */
import type { MarkdownIt } from 'markdown-it';

/** Links become components, which know the site's own pages from others. */
export default function link(md: MarkdownIt): void {
  md.renderer.rules.link_open = (tokens, index, options, _env, renderer) => {
    const target = tokens[index]!.attrGet('href');
    if (target) {
      // Links don't nest in markdown, so the next closing token belongs to this one.
      const end = tokens.findIndex(({ type }, place) => place > index && type === 'link_close');
      tokens[index]!.tag = tokens[end]!.tag = 'doc-link';
      // The new list replaces `href` and a title, if there was one.
      tokens[index]!.attrs = [['to', md.utils.lib.mdurl.decode(String(target))]];
    }
    return renderer.renderToken(tokens, index, options);
  };
}
