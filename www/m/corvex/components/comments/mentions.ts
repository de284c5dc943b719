import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';

/**
 * A mentioned user in the text of a comment: "@@42:Clara Whitlock@@". The server writes "dis:" before the id of somebody
 * whose account is closed, and "del:" when it is gone.
 */
const TOKEN = /@@(?:(dis|del):)?(\d+)(?::([^@]+))?@@/g;

export function mentionToken({ id, name }: { id: Id; name: string }): string {
  // An "@" would end it.
  const shown = name.replaceAll('@', ' ').trim();
  return `@@${id}${shown && `:${shown}`}@@`;
}

function badge(token: string, state?: string, name?: string): Html {
  const isGone = state === 'del' || !name;
  const reason = t(`main:comments.comment-user-${state === 'del' ? 'deleted' : 'disabled'}`);
  return html`<span
    class="editor_token ${state && 'editor_token--closed'}"
    contenteditable="false"
    data-token="${token}"
    title="${state && reason}"
    >${isGone ? reason : `@${name}`}</span
  >`;
}

/** The text of a comment as the page shows it; everything but the mentions is plain text. */
export function showMentions(text: string): Html {
  let end = 0;
  const parts = [...text.matchAll(TOKEN)].map((match) => {
    const [token, state, , name] = match;
    const before = text.slice(end, match.index);
    end = match.index + token.length;
    return html`${before}${badge(token, state, name)}`;
  });
  return html`${parts}${text.slice(end)}`;
}

const isBlock = (node: Node | null) => /^(DIV|P)$/.test(node?.nodeName ?? '');
/** A line break before a block, or at its end, begins no other line. */
const endLine = (text: string) => text.replace(/\n$/, '');

/** The text that an edited element stands for. Browsers write a new line in several ways. */
export function readMentions(element: Node): string {
  let text = '';
  for (const node of element.childNodes) {
    if (node instanceof Text) text += node.data.replaceAll('\u00A0', ' ');
    else if (!(node instanceof HTMLElement)) continue;
    else if (node.dataset.token) text += node.dataset.token;
    else if (node.tagName === 'BR') text += '\n';
    else if (!isBlock(node)) text += readMentions(node);
    else {
      if (!isBlock(node.previousSibling)) text = endLine(text);
      text += (node.previousSibling ? '\n' : '') + endLine(readMentions(node));
    }
  }
  return text;
}
