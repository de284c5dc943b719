import App from '@/app';
import { escapeHtml, textOf } from '@/lib/html';
import './rich-text.editor';
import TextAreaEditor from './text-area.editor';
import { registerEditor } from '@/ui/form/registry';
import type { EditorSchemas, FieldOptions, FieldSchema } from '@/ui/form/schema';

/** A typed text as markup that reads the same. */
export function paragraphsOf(text: string): string {
  const paragraphs = text
    .trim()
    .split(/\n\s*\n/)
    .filter(Boolean);
  return paragraphs.map((lines) => `<p>${escapeHtml(lines).replaceAll('\n', '<br>')}</p>`).join('');
}

/** The other way round; nothing when the markup holds more than a text can. */
function plainTextOf(markup: string): string | undefined {
  const text = markup.replaceAll(/\s*<br\s*\/?>\s*/gi, '\n').replaceAll(/\s*(<\/?p>\s*)+/gi, '\n\n');
  return /<[a-z!/]/i.test(text) ? undefined : textOf(text);
}

/** A plain field whose value is markup. Paragraphs are edited as a text; richer markup shows as it is, to keep it whole. */
class MarkupAreaEditor extends TextAreaEditor {
  declare private isText: boolean;

  getValue(): string {
    const typed = String(this.current ?? '');
    return this.isText ? paragraphsOf(typed) : typed;
  }

  protected accept(value: unknown): string {
    const markup = typeof value === 'string' ? value : '';
    const text = plainTextOf(markup);
    this.isText = text !== undefined;
    return text ?? markup;
  }
}

/**
 * A field for a formatted text: the rich-text editor, or a plain field where a phone has no room for its tools. What the
 * text already holds, such as links, only the editor can show.
 */
export function markupField(
  options: FieldOptions & EditorSchemas['RichText'],
  markup: string | null = '',
): FieldSchema {
  return App.isMobileSize() && plainTextOf(markup ?? '') !== undefined
    ? { ...options, type: 'MarkupArea', autoSize: true }
    : { addLinkButtons: true, ...options, type: 'RichText' };
}

registerEditor('MarkupArea', MarkupAreaEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    MarkupArea: EditorSchemas['TextArea'];
  }
}
