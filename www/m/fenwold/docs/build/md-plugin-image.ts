import type { MarkdownIt } from 'markdown-it';

const BESIDE_THE_PAGES = /^doc:/;

/** "doc:" begins the address of a picture that stands beside the pages. */
export default function image(md: MarkdownIt): void {
  const write = md.renderer.rules.image!;
  md.renderer.rules.image = (tokens, index, ...rest) => {
    const token = tokens[index]!;
    token.attrSet('src', String(token.attrGet('src')).replace(BESIDE_THE_PAGES, 'fenwold/docs/pages/'));
    token.attrSet('class', 'doc-img');
    return write(tokens, index, ...rest);
  };
}
