/*
 * Draws the monitoring section: a header with the switch for advanced mode, a table of subjects
 * and, below it, the scenarios of the subject that was pressed. IHContent clears the place and
 * builds everything anew, and the switch just runs it again, so a table keeps one mode for its
 * whole life. A press in the subject table comes back to drawScenarioDatatable through the section
 * that the table was given. The mode and the opened subject go into a kept look, from which the
 * next IHContent restores them.
 */
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { Qiv } from '@classic/page/controller';
import { keepLook, takeLook } from '@classic/shell/history';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto, waitingMessage } from '@classic/shell/markup/waiting';
import { formatDPU } from '@classic/widget/data-table/formatters';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { CollMonitoringScenario, CollMonitoringSubject } from './tables';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'coll.get_monitoring_overheads_data': {
      fields: { section: 'monitoring' };
      payload: { data?: number | string };
    };
  }
}

/**
 * The returned promise is that of the loading, so a caller can act once the rows have been asked
 * for and have come.
 */
function show(table: CollMonitoringSubject | CollMonitoringScenario, place: HTMLElement): Promise<void> {
  table.render(place).showMessage(waitingMessage());
  return table.getData();
}

/**
 * keepLook and takeLook meet under this key, so both must use the same one.
 */
const LOOK = 'collection monitoring';

/** What the user has chosen. */
interface Look {
  advanced: boolean;
  /** The subject whose scenarios show. */
  subject?: { id: Id; name: string };
}

/** What each subject has collected and cost; and below it, the same for the scenarios of one. */
export class CollMonitoring {
  readonly subjectTableKey = 'coll_monitoringSubject';
  readonly scenarioTableKey = 'coll_monitoringScenario';
  readonly right: HTMLElement;
  advanced = false;
  header?: HTMLElement;
  advancedNode?: HTMLElement;
  content?: HTMLElement;
  subjectDatatable?: CollMonitoringSubject;
  scenarioTable?: CollMonitoringScenario;

  constructor({ right }: { right: HTMLElement }) {
    this.right = right;
  }

  IHContent(): void {
    // Read before anything is drawn, because the mode decides the header and the columns. Without
    // a kept look the section stays in its present mode.
    const look = takeLook(LOOK) as Look | undefined;
    this.advanced = look?.advanced ?? this.advanced;
    // The methods below append to the place, so without this a redraw would add a second header
    // and table.
    showFragment(this.right, html``);
    this.drawHeader();
    this.drawOverheadsData();
    this.drawSubjectDatatable();
    if (look?.subject) this.drawScenarioDatatable(look.subject.id, look.subject.name, true);
  }

  drawHeader(): void {
    this.header = new HeaderMenu(htmlLabel('coll_section_monitoring')).Build();
    this.header.classList.add('coll-monitoring__header');
    this.advancedNode = createNode(
      html`<label class="checkbox"
        ><input
          type="checkbox"
          id="advanced"
          ${this.advanced && html`checked`}
        />${htmlLabel('source_advanced_mode')}</label
      >`,
    );
    const box = this.advancedNode.querySelector('input')!;
    box.addEventListener('change', () => {
      this.advanced = box.checked;
      // This look names no subject, unlike the one kept when scenarios are opened. It is kept
      // before the redraw because IHContent reads it first.
      keepLook(LOOK, { advanced: this.advanced } satisfies Look);
      this.IHContent();
      // The redraw has replaced the checkbox that was pressed, so the focus goes to the new one,
      // which drawHeader has just put into the field.
      this.advancedNode?.querySelector('input')!.focus();
    });
    this.header.firstElementChild!.append(this.advancedNode);
    this.right.append(this.header);
  }

  /**
   * Needs the header that drawHeader made, since the amount is appended to it. In simple mode, or
   * when costs aren't shown, no request is sent.
   */
  drawOverheadsData(): void {
    if (!this.advanced || !Qiv.showDPU() || !this.header) return;
    const place = this.header.appendChild(createNode(html`<div class="coll-monitoring__overheads"></div>`));
    void loadInto(place, async ({ signal }) => {
      const { YUIParam } = await ask(
        'coll.get_monitoring_overheads_data',
        { section: 'monitoring' },
        { signal },
      );
      return html`<h2>${htmlLabel('coll_monitoring_overheads', formatDPU({ value: YUIParam.data }))}</h2>`;
    });
  }

  drawSubjectDatatable(): void {
    const { subjectTableKey: tableKey, advanced } = this;
    // Makes the places of both tables at once, the lower one still empty. drawScenarioDatatable
    // finds its place in here and does nothing as long as there is none.
    this.content = createNode(
      html`<div class="monitoringview coll-monitoring">
        <div class="classic-card"><div id="datatable_${tableKey}"></div></div>
        <div id="datatable_${this.scenarioTableKey}"></div>
      </div>`,
    );
    this.right.append(this.content);
    this.subjectDatatable = new CollMonitoringSubject({ section: this, tableKey, advanced });
    void show(this.subjectDatatable, this.content.querySelector(`#datatable_${tableKey}`)!);
  }

  /** Whoever comes back to it is scrolled to where he was. */
  drawScenarioDatatable(subjectID: Id, subjectName: string, isReturning = false): void {
    const { scenarioTableKey: tableKey, advanced } = this;
    const place = this.content?.querySelector(`#datatable_${tableKey}`);
    if (!place) return;
    // Replaces whatever the place held, so the scenarios of a subject opened before disappear.
    showFragment(
      place,
      html`<h2 class="collScenarioMonitoringHeader">
          ${htmlLabel('coll_monitoring_scenario_list', subjectName)}
        </h2>
        <div class="classic-card"><div class="collScenarioMonitoringContent"></div></div>`,
    );
    keepLook(LOOK, { advanced, subject: { id: subjectID, name: subjectName } } satisfies Look);
    this.scenarioTable = new CollMonitoringScenario({ subjectID, subjectName, tableKey, advanced });
    // Below a long list of subjects, nothing would seem to happen.
    void show(this.scenarioTable, place.querySelector('.collScenarioMonitoringContent')!).then(
      () => isReturning || place.scrollIntoView({ block: 'nearest' }),
    );
  }
}
