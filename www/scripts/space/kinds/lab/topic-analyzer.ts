/*
 * Draws topics as buttons with mood bars, and beside them the chosen topic with its sub-topics,
 * words and documents, plus a tab of charts when there is chart data. Clicks come back through act
 * as records that name a topic by id; act turns the id into a position and hands it to viewTopic.
 * The topic or sub-topic on view is kept in `shown`, from which showDocuments draws its pages, so
 * viewTopic must run before a page can be turned.
 */
import { htmlLabel, TF } from '@classic/shell/labels';
import { actionScript } from '@classic/widget/lab/actions';
import { LabPageList } from '@classic/widget/lab/lab-page-list';
import { LabTagCloud, type LabTag } from '@classic/widget/lab/lab-tag-cloud';
import type { InfoPairs, LabAction, LabDocument } from '@classic/widget/lab/protocol';
import { html, type Html } from '@/lib/html';
import { analyzerParams, chartPlace, drawChart, labelOf, type AnalyzerParams } from './charts';
import { takeDeclared, type LabPayload } from './lab-widget';
import { TabbedLabWidget } from './tabbed-widget';

export interface Topic {
  id: string | number;
  name?: string;
  /** Of its documents: all of them, and those that take a side. */
  size?: number;
  positive?: number;
  negative?: number;
  words?: LabTag[];
  data?: LabDocument[];
  children?: Topic[];
}

export interface TopicPayload extends LabPayload {
  myTopicData?: { label?: InfoPairs; data?: { topics?: { children?: Topic[] } } };
  myChartParams?: Partial<AnalyzerParams>;
}

const DOCUMENTS_AT_A_TIME = 5;

/** By its id, or else by its place. */
function positionOf(topics: Topic[], wanted: string | number): number {
  // Compared as text, so 7 matches "7". An id wins over a place: with ids 5 and 0, a wanted 0
  // gives position 1. When no id matches, the result may be out of range or NaN, so callers must
  // check what they find there.
  const found = topics.findIndex(({ id }) => String(id) === String(wanted));
  return found < 0 ? Number(wanted) : found;
}

/** The topics of some documents with their sub-topics, and how well each is spoken of. */
export class MyTopicAnalyzer extends TabbedLabWidget<TopicPayload> {
  myTopicData?: TopicPayload['myTopicData'];
  readonly myChartParams = analyzerParams();
  readonly colormap = { positive: '#00B200', negative: '#FF3333' };
  protected readonly className = 'MyTopicAnalyzer';
  /**
   * The sub-topic on view, or its topic when no sub-topic is chosen.
   */
  private shown?: Topic;

  /** `topic` is a position; `subtopic` an id or a position. */
  viewTopic({ topic: position, subtopic }: LabAction): void {
    const topic = this.topics[Number(position)];
    if (!topic) return;
    const { children = [] } = topic;
    // A sub-topic that cannot be found leaves this undefined, and the whole topic is shown
    // instead.
    const part = subtopic == null ? undefined : children[positionOf(children, subtopic)];
    const shown = (this.shown = part ?? topic);
    // The pressed chip leaves out its sub-topic from the action, so clicking it again leads back
    // to the whole topic.
    const chip = (child: Topic, index: number) =>
      html`<button
        type="button"
        id="subtopic_${this.id}_${index}"
        class="mdc-button mdc-button--outlined"
        aria-pressed="${String(child === part)}"
        onclick="${actionScript(this.id, { action: 'view', topic: topic.id, ...(child !== part && { subtopic: child.id }) })}"
      >
        ${child.name} (${child.size ?? 0})
      </button>`;
    // Filling the place replaces the chips, which would lose the keyboard focus. The id of the
    // focused chip is noted first, and the new chip with that id gets the focus.
    const focused = this.part('topic')?.querySelector(':focus')?.id;
    this.fill(
      'topic',
      html`<p class="lab-title">${topic.name}${part && ` › ${part.name}`}</p>
        <div class="lab-bar">${children.map(chip)}</div>
        <div id="topic_words_${this.id}"></div>
        <div id="topic_list_${this.id}"></div>`,
    );
    if (focused) this.contentNode?.querySelector<HTMLElement>(`[id="${focused}"]`)?.focus();
    // oxlint-disable-next-line no-new -- it draws itself
    new LabTagCloud(this.part('topic_words'), { data: shown.words, levels: 2, color: 'var(--text-2)' });
    // This and the tag cloud above fill places that the fragment has just created, so they cannot
    // come earlier.
    this.showDocuments();
    // The topic buttons are not redrawn, so their pressed state is updated here. Their order in
    // the document is that of the topics.
    for (const [index, button] of this.contentNode?.querySelectorAll('.lab-topic').entries() ?? [])
      button.setAttribute('aria-pressed', String(index === Number(position)));
  }

  protected takeData({ myTopicData, myChartParams }: TopicPayload): void {
    // A payload without topics keeps the earlier ones.
    this.myTopicData = myTopicData ?? this.myTopicData;
    takeDeclared(this.myChartParams, myChartParams);
  }

  protected draw(root: HTMLElement): void {
    const { id, topics, myChartParams: params } = this;
    if (!this.drawFrame(root, 'topic_desc', this.myTopicData?.label, topics.length)) return;
    // The largest topic sets the scale of the mood bars. The floor of 1 avoids a division by zero
    // when every size is 0.
    const most = Math.max(1, ...topics.map(({ size = 0 }) => size));
    this.addTab(
      'topics',
      htmlLabel('lab_topics'),
      html`<div class="lab-topics">
        <div>${topics.map((topic) => this.topicButton(topic, most))}</div>
        <div id="topic_${id}"></div>
      </div>`,
    );
    if (params.p_data || params.d_data) {
      const places = [
        params.p_data && chartPlace(`topicgraph_${id}`),
        params.d_data && chartPlace(`dategraph_${id}`),
      ];
      const content = html`<p class="lab-title">${labelOf(params)}</p>
        <div class="lab-columns">${places}</div>`;
      this.addTab('stats', htmlLabel('stats'), content);
    }
    // The charts are addressed by id, so they are drawn after the tab that holds their places has
    // been added.
    drawChart(`topicgraph_${id}`, params.type, params.p_data, params);
    drawChart(`dategraph_${id}`, 'Line', params.d_data, params);
    // There is at least one topic here, as drawFrame has answered false for an empty list.
    this.viewTopic({ topic: 0 });
  }

  protected act(record: LabAction): void {
    if (record.action !== 'view') return;
    // A record with this key turns a page of the document list, whose LabPageList is made with the
    // same key. The topic on view stays.
    if (record.key === 'topic') return this.showDocuments(record.offset);
    // A missing topic becomes -1, where the array holds nothing, so the check below ends the
    // action.
    const topic = record.topic == null ? -1 : positionOf(this.topics, record.topic);
    if (!this.topics[topic]) return;
    this.rightTab?.setCurrentTab(0);
    // The id in the record is replaced by the position, which is what viewTopic expects.
    this.viewTopic({ ...record, topic });
  }

  private get topics(): Topic[] {
    return this.myTopicData?.data?.topics?.children ?? [];
  }

  private topicButton({ id, name, size = 0, positive = 0, negative = 0 }: Topic, most: number): Html {
    // Widths are relative to the largest topic, so the whole bar also shows size. With most 40, a
    // topic of 20 with 10 positive and 4 negative gets 25%, 15% for the 6 that take no side, and
    // 10%, half the width in all.
    const share = (count: number, color: string) =>
      html`<span style="width: ${(100 * count) / most}%; background: ${color}"></span>`;
    const words = TF('lab_topic_moods', positive, negative);
    return html`<button
      type="button"
      class="lab-topic"
      title="${words}"
      onclick="${actionScript(this.id, { action: 'view', topic: id })}"
    >
      <span>${name}</span><b>${size}</b>
      <span class="lab-topic__moods" role="img" aria-label="${words}">
        ${share(positive, this.colormap.positive)}${share(size - positive - negative, 'var(--line-strong)')}
        ${share(negative, this.colormap.negative)}
      </span>
    </button>`;
  }

  private showDocuments(offset = 0): void {
    const list = new LabPageList(this.id, 'topic');
    list.page = DOCUMENTS_AT_A_TIME;
    // Without documents nothing is filled, which leaves the place as viewTopic drew it.
    if (this.shown?.data) this.fill('topic_list', list.render(this.shown.data, offset));
  }
}
