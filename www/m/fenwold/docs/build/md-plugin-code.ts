import type { MarkdownIt } from 'markdown-it';

/** Blocks of code can be copied. Braces in them are code, not template syntax. */
export default function code(md: MarkdownIt): void {
  md.renderer.rules.fence = (tokens, index) => {
    const { info, content } = tokens[index]!;
    const { escapeHtml } = md.utils;
    const text = escapeHtml(content).replaceAll('{', '&#123;');
    return `<doc-code lang="${escapeHtml(info.trim() || 'js')}">${text}</doc-code>\n`;
  };
}
