/*
 * Replaces a text area with a CodeMirror editor for HTML, and brings the text area back on
 * request. The area stays in the page, hidden: it supplies the first text and receives the last
 * one when the editor is destroyed. In between, changes reach the caller through `onChange` alone,
 * so the area's value is out of date while the editor is open. A plugin of its own shows search
 * hits beside the text, following the state of the built-in search panel.
 */
import { defaultKeymap, history, historyKeymap } from '@codemirror/commands';
import { html } from '@codemirror/lang-html';
import { bracketMatching, defaultHighlightStyle, syntaxHighlighting } from '@codemirror/language';
import {
  getSearchQuery,
  gotoLine,
  openSearchPanel,
  search,
  searchKeymap,
  searchPanelOpen,
} from '@codemirror/search';
import { EditorState } from '@codemirror/state';
import { EditorView, keymap, lineNumbers, ViewPlugin, type ViewUpdate } from '@codemirror/view';
import { t } from '@/lib/i18n';
import { div } from '@/ui/core/div';

export interface CodeEditor {
  /**
   * Replaces the whole text and, if it differs, also calls `onChange`, as typing does.
   */
  setText(text: string): void;
  /** Gives the place back to the text area. */
  destroy(): void;
}

/** The editor's own words, and the keys of ours. */
const PHRASES = {
  Find: 'find',
  Replace: 'replacement',
  next: 'next',
  previous: 'previous',
  all: 'all',
  'match case': 'case',
  regexp: 'pattern',
  'by word': 'word',
  replace: 'replace',
  'replace all': 'replace-all',
  close: 'close',
  'Go to line': 'line',
  go: 'go',
};

/** Marks along the scroll bar the lines in which the search finds something. */
const matchMarks = ViewPlugin.define((view) => {
  // Hangs on the editor's outer element, so it neither scrolls with the text nor counts as part of
  // it.
  const track = view.dom.appendChild(div('code-editor__matches'));
  function update({ state, startState, docChanged }: ViewUpdate): void {
    const query = getSearchQuery(state);
    const isOpen = searchPanelOpen(state);
    // Updates also come for cursor moves and scrolling; searching the whole document again is
    // worth it only when the text, the query or the panel has changed.
    if (!docChanged && query === getSearchQuery(startState) && isOpen === searchPanelOpen(startState)) return;
    // A set, so a line with several hits gets one mark.
    const lines = new Set<number>();
    // With the panel closed or the query not valid the set stays empty, which clears the old marks
    // below.
    if (isOpen && query.valid) {
      const matches = query.getCursor(state);
      for (let match = matches.next(); !match.done; match = matches.next())
        lines.add(state.doc.lineAt(match.value.from).number);
    }
    track.replaceChildren(
      ...[...lines].map((line) => {
        const mark = div('code-editor__match');
        mark.style.top = `${((line - 1) / state.doc.lines) * 100}%`;
        return mark;
      }),
    );
  }
  return { update, destroy: () => track.remove() };
});

/** The editor's own rules stand above the layers of our sheet: only a theme can change its search bar. */
const look = EditorView.theme({
  '.cm-panels': { background: 'var(--sunken)', color: 'var(--text)', fontFamily: 'var(--sans)' },
  '.cm-textfield, .cm-button': { borderRadius: 'var(--r2)', fontSize: 'var(--font-sm)' },
  '.cm-textfield': { border: '1px solid var(--line-strong)' },
  '.cm-button': {
    border: 'none',
    background: 'none',
    color: 'var(--primary)',
    fontWeight: 'var(--bold)',
    cursor: 'pointer',
  },
  '.cm-panel.cm-search label': {
    display: 'inline-flex',
    alignItems: 'center',
    fontSize: 'var(--font-sm)',
    verticalAlign: 'middle',
  },
});

function showFullScreen({ dom }: EditorView): boolean {
  dom.requestFullscreen().catch((refusal: unknown) => console.warn(refusal));
  // True tells the editor that the key is dealt with, so the browser's own action for it is held
  // back. It does not wait for the request, whose refusal is only logged.
  return true;
}

/** Puts an editor of HTML in the place of a text area. */
export default function createCodeEditor(
  area: HTMLTextAreaElement,
  onChange: (text: string) => void,
): CodeEditor {
  // CodeMirror looks its words up by their exact English text, so the keys of `PHRASES` must match
  // it letter by letter.
  const phrases = Object.entries(PHRASES).map(([phrase, key]): [string, string] => [
    phrase,
    t(`korvane:newsletter-wizard.models-manager.code.${key}`),
  ]);
  // The first binding that handles a key wins, so ours stand before the standard keymaps.
  const view = new EditorView({
    doc: area.value,
    extensions: [
      lineNumbers(),
      history(),
      html(),
      syntaxHighlighting(defaultHighlightStyle),
      bracketMatching(),
      search({ top: true }),
      matchMarks,
      look,
      keymap.of([
        { key: 'Alt-f', run: openSearchPanel },
        { key: 'Alt-g', run: gotoLine },
        { key: 'F11', run: showFullScreen },
        ...searchKeymap,
        ...historyKeymap,
        ...defaultKeymap,
      ]),
      EditorView.lineWrapping,
      EditorView.contentAttributes.of({ 'aria-label': area.getAttribute('aria-label') ?? '', tabindex: '0' }),
      EditorState.phrases.of(Object.fromEntries(phrases)),
      EditorView.updateListener.of(({ docChanged, state }) => docChanged && onChange(state.doc.toString())),
    ],
  });
  area.hidden = true;
  // The editor must be in the page before it can take the focus.
  area.after(view.dom);
  view.focus();
  return {
    setText(text) {
      const { doc } = view.state;
      // Without the comparison, a caller that passes back what `onChange` gave it would set off
      // another change and replace the text under the cursor.
      if (text !== doc.toString()) view.dispatch({ changes: { from: 0, to: doc.length, insert: text } });
    },
    destroy() {
      // Only here does the edited text reach the area; setting it from code fires no input event.
      area.value = view.state.doc.toString();
      area.hidden = false;
      view.destroy();
    },
  };
}
