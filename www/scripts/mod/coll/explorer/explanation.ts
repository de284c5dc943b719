/*
 * Opens a dialog that repeats a query and, below it, shows the server's reading of it as a nested
 * list. `explainQuery` opens the dialog and asks the server once the container is there;
 * `displayQuery` draws the answer through the recursive `branch`.
 */
import { showCustomDialog } from '@classic/dialogs/messages';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel, TF } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId, whenPresent } from '@classic/shell/nodes';
import { html, type Html } from '@/lib/html';
import type { QueryNode } from './protocol';

const CONTAINER = 'graph_tree';

/**
 * A node with children is an operator, and calls this again for each of them; one without is a
 * term and ends the descent. A count of 0 is shown, since only a missing one is left out.
 */
function branch({ label, count, children = [] }: QueryNode): Html {
  const isOperator = children.length > 0;
  return html`<li>
    <div class="query-tree__line">
      <span class="${isOperator ? 'query-tree__operator' : 'query-tree__term'}" dir="auto">${label}</span>
      ${count !== undefined && html`<span class="query-tree__count">${TF('coll_explain_count', count)}</span>`}
    </div>
    ${
      isOperator &&
      html`<ul>
        ${children.map(branch)}
      </ul>`
    }
  </li>`;
}

export function displayQuery(data: QueryNode | undefined, containerId: string): void {
  // The container is looked up again by its id, and if it has gone by then, nothing is drawn.
  const container = byId(containerId);
  const nothing = html`<p class="classic-card__empty">${htmlLabel('coll_explain_nothing')}</p>`;
  if (container)
    showFragment(
      container,
      data
        ? html`<ul class="query-tree">
            ${branch(data)}
          </ul>`
        : nothing,
    );
}

/** Shows how the server reads a query. The dialog names it, since it may stay open beside the next form. */
export function explainQuery(query: string): void {
  const content = html`<p class="query-tree__query" dir="auto">${query.trim()}</p>
    <div id="${CONTAINER}"></div>`;
  showCustomDialog(content, htmlLabel('coll_scenario_explain_query'), {
    id: 'explain_query',
    resizable: true,
  });
  whenPresent(`#${CONTAINER}`, (container) => {
    void loadInto(container, async ({ signal }) => {
      const { YUIParam } = await ask('coll.explain_query', { query: query.trim() }, { signal });
      displayQuery(YUIParam.data, CONTAINER);
    });
  });
}
