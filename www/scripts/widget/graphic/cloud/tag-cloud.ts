/*
 * Draws the tags of an analysis and lets the reader choose what they are weighed by. render
 * restores the kept mode, copies its levels onto the tags and only then adds the links, since
 * addTag reads the level when it styles them. The selector's callback takes the same path: it
 * stores the mode, sets the levels and renders again.
 */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import type { CloudData } from '@classic/widget/graphic/data';
import { add, addSelector, titleLine } from '@classic/widget/graphic/drawing';
import { LinkCloud, type CloudConfig } from './link-cloud';

/** The concepts of an analysis as a run of links, each as large as it weighs. */
export class TagCloud extends LinkCloud<CloudData> {
  mode?: string;

  constructor(cfg: CloudConfig<CloudData>) {
    super(cfg);
    this.loadGraph();
  }

  render(): void {
    const data = this.getData();
    if (!data?.tagCData?.length) return this.drawEmptyGraph();
    const node = this.beginDrawing()?.node;
    if (!node) return;
    this.jsFunc = data.jsfunc;
    const chosen = this.takeLook();
    // A kept look that is no text names no mode, and the levels stay as they came.
    if (typeof chosen === 'string') {
      this.mode = chosen;
      this.setLevels();
    }
    if (this.label) add(node, titleLine(this.label));
    // Without the fallback, append would write the word "undefined" into the page.
    node.append(this.addDialog(data) ?? '');
    const background = data.backgroundColor || this.getThemingValue('backgroundColor') || 'B0F2FF';
    const { style } = this.addBox(node, String(background));
    if (this.border) style.border = String(this.border);
    if (this.useRoundingTag) style.textAlign = 'center';
    for (const tag of data.tagCData) this.addTag(tag);
    super.render();
  }

  /** The selector of what the tags are weighed by, where there is a choice. */
  addDialog({ tagCData, mode }: CloudData): HTMLElement | undefined {
    // The first tag speaks for all: a mode that it lacks is not offered.
    const modes = Object.keys(tagCData[0]?.levelByMode ?? {});
    if (modes.length < 2) return undefined;
    // Keeps a choice already made when the selector is built again.
    this.mode ??= mode;
    const line = createNode(html`<div class="graphic-bar graphic-bar--end print-hide"></div>`);
    const entries = modes.map((key): [string, string] => [key, T(`cloud_by_${key}`)]);
    addSelector(line, T('cloud_mode'), entries, this.mode, (chosen) => {
      this.mode = chosen;
      this.keepLook(chosen);
      this.setLevels();
      this.render();
      // Rendering made a new selector, so the focus has to be put back for keyboard users.
      this.getAnchorNode()?.querySelector('select')?.focus();
    });
    return line;
  }

  setLevels(): void {
    const { mode } = this;
    if (!mode) return;
    // Overwrites the level in the data. A tag without a value for this mode keeps the level it
    // had.
    for (const tag of this.getData()?.tagCData ?? []) tag.level = tag.levelByMode?.[mode] ?? tag.level;
  }
}
