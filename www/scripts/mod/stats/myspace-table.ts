import { ask } from '@classic/shell/io/ask';
import { T } from '@classic/shell/labels';
import { loadInto } from '@classic/shell/markup/waiting';
import { toNode, type NodeOrSelector } from '@classic/shell/nodes';
import { formatDate } from '@classic/shell/tools';
import { html, type Html } from '@/lib/html';

interface TopicUsage {
  /** Of its last change, in seconds since 1970. */
  date: number;
  name: string;
  owner: string;
  widgets: number;
  followers: number;
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'stats.getmyspacestats': { fields: { section: 'activity' }; payload: { data: TopicUsage[] } };
  }
}

interface Column {
  key: keyof TopicUsage;
  label: string;
  className?: string;
}

/** How the topics are used, the latest changed first. */
export class StatsMyspace {
  private anchor: HTMLElement | null = null;

  constructor(readonly id: string) {}

  getColumnsDef(): Column[] {
    const className = 'classic-table__end';
    return [
      { key: 'date', label: T('stats_myspace_date') },
      { key: 'name', label: T('stats_myspace_topic') },
      { key: 'owner', label: T('stats_myspace_owner') },
      { key: 'widgets', label: T('stats_myspace_widgets'), className },
      { key: 'followers', label: T('stats_myspace_followers'), className },
    ];
  }

  formatRow(row: TopicUsage): Record<keyof TopicUsage, string | number> {
    return { ...row, date: formatDate(row.date) };
  }

  render(anchor: NodeOrSelector): void {
    this.anchor = toNode(anchor);
  }

  /** `callback` runs once the rows show. */
  getData(callback?: (this: this) => void): void {
    if (!this.anchor) return;
    void loadInto(this.anchor, async (owner) => {
      const { YUIParam } = await ask(
        'stats.getmyspacestats',
        { section: 'activity' },
        { signal: owner.signal },
      );
      owner.later(0, () => callback?.call(this));
      return this.draw(YUIParam.data.toSorted((one, other) => other.date - one.date));
    });
  }

  private draw(rows: TopicUsage[]): Html {
    if (rows.length === 0) return html`<p class="classic-card__empty">${T('stats_myspace_none')}</p>`;
    const columns = this.getColumnsDef();
    const heads = columns.map(
      ({ label, className }) => html`<th scope="col" class="${className}">${label}</th>`,
    );
    const line = (row: TopicUsage) => {
      const shown = this.formatRow(row);
      return html`<tr>
        ${columns.map(({ key, className }) => html`<td class="${className}">${shown[key]}</td>`)}
      </tr>`;
    };
    return html`<table class="classic-table">
      <thead>
        <tr>
          ${heads}
        </tr>
      </thead>
      <tbody>
        ${rows.map(line)}
      </tbody>
    </table>`;
  }
}
