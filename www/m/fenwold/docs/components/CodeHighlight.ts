import hljs from 'highlight.js/lib/core';
import css from 'highlight.js/lib/languages/css';
import json from 'highlight.js/lib/languages/json';
import markup from 'highlight.js/lib/languages/xml';
import typescript from 'highlight.js/lib/languages/typescript';
import { h, type FunctionalComponent, type VNode } from 'vue';

// TypeScript's grammar reads plain scripts as well; markup looks for that of "javascript" inside itself.
const grammars = { js: typescript, javascript: typescript, ts: typescript, css, json, markup };
for (const [name, grammar] of Object.entries(grammars)) hljs.registerLanguage(name, grammar);

/** The text of an element, or of the first one in a slot that was handed on. */
function textOf(node: VNode | undefined): string {
  const { children } = node ?? {};
  if (Array.isArray(children)) return textOf(children[0] as VNode);
  return typeof children === 'string' ? children : '';
}

/** Code in colours: the one it is given, or the text inside. */
const CodeHighlight: FunctionalComponent<{ code?: string; lang: string }> = (props, { attrs, slots }) => {
  const code = (props.code || textOf(slots.default?.()[0])).replace(/^\s*\n|\s+$/g, '');
  const language = `language-${props.lang}`;
  return h('pre', { ...attrs, tabindex: 0, class: ['doc-code', language] }, [
    h('code', {
      class: ['doc-code__inner', language],
      innerHTML: hljs.highlight(code, { language: props.lang }).value,
    }),
  ]);
};
CodeHighlight.props = ['code', 'lang'];
CodeHighlight.inheritAttrs = false;

export default CodeHighlight;
