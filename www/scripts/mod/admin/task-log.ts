/*
 * Draws the log of background tasks: a page with its header at once, then the list when the server
 * has answered. `draw` builds the page and starts the request, and `drawList` turns the answer
 * into a block for each task, with a line for each account. `IHContent` does the same straight
 * into the right pane.
 */
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import type { NavigationRequest } from '@classic/page/sections';
import { renewOwner } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { colon } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';

export interface TaskRun {
  /** The task's name. */
  label: string;
  status: string;
  statusLabel: string;
  /** It is tied to one account. */
  asp: boolean;
  accountLabel: string;
  /** How long it took. */
  time: number | false;
  timeLabel: string;
  beginTime?: number;
  beginTimeLabel?: string;
  endTime?: number;
  endTimeLabel?: string;
}

/** By account, then by start time, the latest first. */
type TaskRuns = Record<string, Record<string, TaskRun>>;

export interface TaskLog {
  askedTimeLabel: string;
  lastUpdateTimeLabel: string;
  /** False when the log covers several accounts. */
  aspAccountId: string | false;
  qivTaskList: Record<string, TaskRuns>;
}

/**
 * Types only: they tell `ask` which fields `stats.data` takes and what its answer holds.
 */
declare module '@classic/shell/io/ask' {
  interface Actions {
    'stats.data': {
      fields: { section: 'tasklog'; view: string; type: ''; current_path: string };
      payload: { qivTaskLog: TaskLog };
    };
  }
}

/**
 * Non-breaking, since HTML would fold ordinary spaces into one.
 */
const GAP = '\u00a0\u00a0\u00a0';

/** The last run of each of the platform's background tasks. */
export default class STasklog {
  static readonly NAME = 'STasklog';

  readonly view = 'tasks';
  /**
   * One node for the instance's whole life: a second `draw` would move it out of the page that the
   * first one returned.
   */
  private readonly content = createNode(html`<div class="task-log"></div>`);

  /** Its head at once, and below it the list as soon as that has come. */
  draw(path: NavigationRequest): HTMLElement {
    const page = document.createElement('div');
    page.append(this.BuildHeader(), this.content);
    const fields = {
      section: 'tasklog',
      view: this.view,
      type: '',
      current_path: JSON.stringify(path),
    } as const;
    // Not awaited, so that the caller gets the page while the list is still on its way.
    void loadInto(this.content, async ({ signal }) => {
      const { YUIParam } = await ask('stats.data', fields, { signal });
      return this.drawList(YUIParam.qivTaskLog);
    });
    return page;
  }

  IHContent(path: NavigationRequest): void {
    const pane = pageView.getContextNode('right')!;
    renewOwner(pane);
    showFragment(pane, this.draw(path));
  }

  BuildHeader(): HTMLElement {
    return new HeaderMenu(htmlLabel('stats_section_tasklog')).Build();
  }

  BuildTaskHeader({ askedTimeLabel, lastUpdateTimeLabel }: TaskLog): Html {
    return html`<div class="tasklist_header">
      <span class="asked_time">${askedTimeLabel}</span>${GAP}-${GAP}<span class="lastupdate_time"
        >${lastUpdateTimeLabel}</span
      >
    </div>`;
  }

  BuildTask(runsByAccount: TaskRuns, namesAccounts: boolean): Html {
    // Takes the first entry of each account and skips accounts without any: accounts with 5, 1 and
    // 0 runs give two lines.
    const runs = Object.values(runsByAccount).flatMap((byTime) => Object.values(byTime).slice(0, 1));
    // The account is named only if the log covers several and the run is tied to one. A `time` of
    // 0 still shows its label, as only `false` hides it, whereas a begin or end time of 0 is left
    // out like a missing one.
    const line = (run: TaskRun) =>
      html`<div>
        <div class="status_${run.status}">
          ${namesAccounts && run.asp && `${run.accountLabel}${colon()}`}${run.statusLabel}${run.time !== false && `${GAP}(${run.timeLabel})`}
        </div>
        ${Boolean(run.beginTime) && html`<div class="time">${run.beginTimeLabel}</div>`}
        ${Boolean(run.endTime) && html`<div class="time">${run.endTimeLabel}</div>`}
      </div>`;
    // The heading comes from the first run, so a task without runs has none.
    return html`<div class="task">
      ${runs[0] && html`<div class="label">${runs[0].label}</div>`}${runs.map(line)}
    </div>`;
  }

  private drawList(log: TaskLog): Html {
    const tasks = Object.values(log.qivTaskList).map((runs) =>
      this.BuildTask(runs, log.aspAccountId === false),
    );
    return html`<div class="task_list">${this.BuildTaskHeader(log)}${tasks}</div>`;
  }
}
