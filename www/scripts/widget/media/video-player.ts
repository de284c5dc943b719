/*
 * Looks up a stored video's size, waits for its element and then draws the player there. The
 * constructor starts this chain and returns at once, so `node` is unset until the element has been
 * found. An address outside the store draws nothing.
 */
import { Qiv } from '@classic/page/controller';
import { platformUrl } from '@classic/shell/io/addresses';
import { showFragment } from '@classic/shell/markup/fragments';
import { whenPresent } from '@classic/shell/nodes';
import { html, safeUrl } from '@/lib/html';
import { fetchInfo, isStored, thumbnailOf, type MediaInfo } from './media-store';

const USUAL_HEIGHT = 400;

/** Plays a video of the media store, as wide as its element. */
export class videoPlayer {
  video = '';
  thumbnail = '';
  info: MediaInfo = {};
  node?: HTMLElement;

  constructor({ video, anchor }: { video?: string; anchor?: string } = {}) {
    if (!video || !anchor) {
      Qiv.error('No video specified');
      return;
    }
    this.video = platformUrl(video);
    this.thumbnail = thumbnailOf(this.video);
    if (isStored(this.video)) void this.start(anchor);
  }

  Build(): void {
    const { node, info } = this;
    if (!node) return;
    const width = node.offsetWidth;
    // The height follows the video's proportions, rounded down: 1280 by 720 in an element 640 wide
    // gives 360. If either number is missing, the usual height stands in.
    const height = info.width && info.height ? Math.floor((width * info.height) / info.width) : USUAL_HEIGHT;
    // An element that is out of sight has no width yet.
    const size = width > 0 && html`width="${width}" height="${height}"`;
    showFragment(
      node,
      html`<video
        class="media-player"
        src="${safeUrl(this.video)}"
        poster="${safeUrl(this.thumbnail)}"
        ${size}
        controls
        preload="auto"
      ></video>`,
    );
  }

  /** The video plays without its size too. */
  private async start(anchor: string): Promise<void> {
    // A failed lookup becomes an empty record, so drawing goes on.
    this.info = await fetchInfo(this.video, 'Cannot parse JSON response for video player: ').catch(
      () => ({}),
    );
    whenPresent(anchor, (node) => {
      // Must be set before `Build`, which returns early without it.
      this.node = node;
      this.Build();
    });
  }
}
