declare module 'markdown-it-container' {
  import type { MarkdownIt, RendererRule } from 'markdown-it';

  /** Passages that stand between ":::" with the name of their kind, and ":::". */
  export default function container(md: MarkdownIt, kind: string, options: { render: RendererRule }): void;
}
