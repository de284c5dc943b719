/*
 * Shows one day of a series of clouds and changes days within the same box. render makes the title
 * and the box only when no box is in the document; otherwise addTag restyles the known ids and
 * appends the new ones. The levels of the whole series are rescaled before the first tags are
 * drawn.
 */
import type { CloudDifference, CloudTag, TemporalCloudData } from '@classic/widget/graphic/data';
import { add, titleLine } from '@classic/widget/graphic/drawing';
import { LinkCloud, type CloudConfig } from './link-cloud';
import { rescaleLevels } from './tags';

/** One day of a series. The tags of the days that were shown stay, and change in place. */
export class TagCloudTemporal extends LinkCloud<TemporalCloudData> {
  /** The index of the day shown. */
  temp: number;
  normalized = false;
  private titleNode?: HTMLElement;

  constructor(cfg: CloudConfig<TemporalCloudData> & { temp?: number }) {
    super(cfg);
    this.temp = cfg.temp ?? 0;
    this.setTitle(cfg.label ?? '');
    this.loadGraph();
  }

  showDay(index: number): void {
    this.temp = index;
    this.render();
  }

  render(): void {
    const data = this.getData();
    // An index outside the series finds no day and leads to the empty graphic.
    const day = data?.assocDayToIndex[this.temp];
    if (!data || day === undefined) return this.drawEmptyGraph();
    if (!this.box?.isConnected) {
      const node = this.beginDrawing()?.node;
      if (!node) return;
      this.titleNode = add(node, titleLine(''));
      this.addBox(node, data.backgroundColor || 'FFFFFF').style.textAlign = 'justify';
    }
    this.titleNode!.textContent = this.getTitle() || day;
    this.jsFunc = data.jsfunc;
    this.normalize();
    for (const tag of this.tagsOf(day)) this.addTag(tag);
    super.render();
  }

  /**
   * Runs once, because rescaling overwrites the levels. Levels 1 and 10 become 2 and 4; a second
   * run would turn that 2 into 4.
   */
  normalize(): void {
    if (this.normalized) return;
    for (const day of this.getData()?.assocDayToIndex ?? []) rescaleLevels(this.tagsOf(day));
    this.normalized = true;
  }

  /**
   * The order counts: an id both added and removed ends up absent, and a later update of it does
   * nothing. removeNodes may hold tags or bare ids.
   */
  applyDiff({ addNodes = [], removeNodes = [], updateForNodesProperties = [] }: CloudDifference): void {
    for (const tag of addNodes) this.addTag(tag);
    for (const tag of removeNodes) this.removeTag(String(typeof tag === 'object' ? tag.id : tag));
    for (const tag of updateForNodesProperties) this.updateForNodesProperties(tag);
  }

  private removeTag(id: string): void {
    // The parent is the entry, which also holds the separator and the information button.
    this.links.get(id)?.parentElement?.remove();
    this.links.delete(id);
  }

  private tagsOf(day: string): CloudTag[] {
    const entry = this.getData()?.[day];
    return typeof entry === 'object' && 'tagCData' in entry ? entry.tagCData : [];
  }
}
