import type { MarkdownIt } from 'markdown-it';
import container from 'markdown-it-container';

/** The kinds of notes, with the titles of those that are given none. */
const NOTES = { important: 'IMPORTANT', tip: 'TIP', warning: 'WARNING', danger: 'WARNING' };

/** Notes, and passages in which the signs of templates stand for themselves. */
export default function containers(md: MarkdownIt): void {
  for (const [kind, defaultTitle] of Object.entries(NOTES)) {
    md.use(container, kind, {
      render(tokens, index) {
        const { nesting, info } = tokens[index]!;
        if (nesting < 0) return '</div>\n';
        const title = info.trim().slice(kind.length).trim() || defaultTitle;
        return `<div class="doc-note doc-note--${kind}"><p class="doc-note__title">${md.utils.escapeHtml(title)}</p>\n`;
      },
    });
  }
  md.use(container, 'v-pre', {
    render: (tokens, index) => (tokens[index]!.nesting > 0 ? '<div v-pre>\n' : '</div>\n'),
  });
}
