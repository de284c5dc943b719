/*
 * Lets a picture be moved and zoomed behind a fixed frame, and draws what the frame shows into a
 * file. Its state is the zoom and the offset between the two middles. Dragging, keys, wheel,
 * slider and pinch all end in moveTo, the zooming ones by way of zoomTo; there the offset is
 * limited and the picture redrawn. The first drawing waits for the picture to load, as its natural
 * size is needed. getCrop repeats the same geometry in the frame's own pixels, so the file matches
 * the view.
 */
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { onDrag } from '@/ui/core/drag';
import { forgetInput, noteInput } from '@/ui/core/input-guard';

interface Size {
  width: number;
  height: number;
}

export interface CropAreaOptions {
  url: string;
  /** The part that is cut out. */
  viewport: Size & { type: 'circle' | 'square' };
  /** The room around it. */
  boundary: Size;
}

/**
 * Room pixels for each pixel of the picture: one that is 4000 wide is 80 wide at 0.02 and 8000
 * wide at 2.
 */
const ZOOM = { min: 0.02, max: 2 };
/** In pixels of the picture's room. */
const KEY_STEP = 10;
/**
 * The picture moves, not the frame: the right arrow shifts it right, so the frame shows more of
 * its left side.
 */
const KEYS: Record<string, [x: number, y: number]> = {
  ArrowLeft: [-KEY_STEP, 0],
  ArrowRight: [KEY_STEP, 0],
  ArrowUp: [0, -KEY_STEP],
  ArrowDown: [0, KEY_STEP],
};

const within = (value: number, min: number, max: number) => Math.max(min, Math.min(value, max));

/**
 * A picture that is moved and zoomed behind a frame, by mouse, fingers and keys. All lengths are those of the room at
 * its full size; on a narrow screen it is drawn smaller.
 */
export default class CropArea extends View<CropAreaOptions> {
  declare private zoom: number;
  /** How far the picture's middle is from the frame's. */
  declare private offset: { x: number; y: number };

  /**
   * The fields are only declared, so no initialiser runs after the base constructor to overwrite
   * these values. The zoom must not be 0, because zoomTo divides by the old one.
   */
  preinitialize() {
    this.zoom = 1;
    this.offset = { x: 0, y: 0 };
  }

  className() {
    return 'crop-area';
  }

  events() {
    return {
      'keydown .crop-area__room': 'onKey',
      'wheel .crop-area__room': 'onWheel',
      'input input': 'onSlide',
    };
  }

  template() {
    const { url, viewport, boundary } = this.options;
    // Shares of the room keep the frame in proportion when the room is drawn smaller: 200 of 300
    // is about 66.7%.
    const percent = (part: number, whole: number) => `${(100 * part) / whole}%`;
    // Equal steps of the slider multiply the size equally.
    return html`<div
        class="crop-area__room"
        style="width: ${boundary.width}px; aspect-ratio: ${boundary.width} / ${boundary.height}"
        tabindex="0"
        role="group"
        aria-label="${t('main:upload.crop-help')}"
      >
        <img src="${safeUrl(url)}" alt="" draggable="false" />
        <div
          class="crop-area__frame crop-area__frame--${viewport.type}"
          style="width: ${percent(viewport.width, boundary.width)}; height: ${percent(viewport.height, boundary.height)}"
        ></div>
      </div>
      <label class="crop-area__zoom">
        ${t('main:upload.label.zoom')}
        <input type="range" min="${Math.log(ZOOM.min)}" max="${Math.log(ZOOM.max)}" step="0.01" />
      </label>
      <p class="crop-area__error" role="alert"></p>`;
  }

  onRender() {
    const { picture, room } = this;
    // The events "load" and "error" don't bubble, so the delegated handlers of events() would miss
    // them.
    picture.addEventListener('load', () => this.fill());
    picture.addEventListener('error', () => {
      this.el.querySelector('[role="alert"]')!.textContent = t('main:upload.error-picture');
    });
    // The offset and the scale are taken once for each drag, and every move is added to that
    // start. If a room of 300 is drawn 150 wide, the scale is 2, and 10 pixels on the screen move
    // the picture by 20.
    onDrag(room, () => {
      const { x, y } = this.offset;
      const scale = this.options.boundary.width / room.clientWidth;
      return { move: (dx, dy) => this.moveTo(x + dx * scale, y + dy * scale) };
    });
    this.followPinch();
  }

  /** What the frame shows, in the frame's size; nothing while there is no picture. */
  async getCrop(): Promise<File | undefined> {
    const { picture, zoom, offset } = this;
    const { width, height, type } = this.options.viewport;
    // A picture that failed to load counts as complete too, so its natural width has to be checked
    // as well.
    if (!picture.complete || !picture.naturalWidth) return undefined;
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const context = canvas.getContext('2d')!;
    // The clip acts only on what is drawn after it, so it has to come before drawImage. The
    // corners stay transparent, which the PNG made by toBlob can hold.
    if (type === 'circle') {
      context.ellipse(width / 2, height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI);
      context.clip();
    }
    const [shownWidth, shownHeight] = [picture.naturalWidth * zoom, picture.naturalHeight * zoom];
    context.imageSmoothingQuality = 'high';
    // With no offset the two middles meet: a picture of 400 by 300 at zoom 0.8 is 320 by 240, and
    // in a frame of 200 by 200 it starts at -60 and -20.
    context.drawImage(
      picture,
      (width - shownWidth) / 2 + offset.x,
      (height - shownHeight) / 2 + offset.y,
      shownWidth,
      shownHeight,
    );
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
    return blob ? new File([blob], 'crop.png', { type: blob.type }) : undefined;
  }

  onKey(event: JQuery.KeyDownEvent) {
    const step = KEYS[event.key];
    if (step) this.moveTo(this.offset.x + step[0], this.offset.y + step[1]);
    else if (event.key === '+') this.zoomTo(this.zoom * 1.1);
    else if (event.key === '-') this.zoomTo(this.zoom / 1.1);
    else return;
    // Reached only for keys that did something, so Tab and the others keep their usual effect.
    event.preventDefault();
  }

  onWheel(event: JQuery.TriggeredEvent) {
    event.preventDefault();
    // The exponent makes equal turns up and down cancel out: a deltaY of -100 multiplies the zoom
    // by about 1.105, and 100 divides it by the same.
    this.zoomTo(this.zoom * Math.exp(-(event.originalEvent as WheelEvent).deltaY / 1000));
  }

  onSlide({ target }: JQuery.TriggeredEvent) {
    // The slider holds the natural logarithm of the zoom: 0 stands for zoom 1, and about -0.69 for
    // a half.
    this.zoomTo(Math.exp(Number((target as HTMLInputElement).value)));
  }

  private get room(): HTMLElement {
    return this.el.querySelector('.crop-area__room')!;
  }

  private get picture(): HTMLImageElement {
    return this.el.querySelector('img')!;
  }

  /** Starts with as much of the picture as fills the frame. */
  private fill(): void {
    const { naturalWidth, naturalHeight } = this.picture;
    const { width, height } = this.options.viewport;
    // The larger ratio covers the frame both ways: 400 by 300 in a frame of 200 by 200 gives 0.5
    // and 0.667, and 0.667 shows it as 267 by 200.
    this.zoomTo(Math.max(width / naturalWidth, height / naturalHeight));
    // The user hasn't chosen anything yet.
    forgetInput(this.el);
  }

  private moveTo(x: number, y: number): void {
    const { width, height } = this.options.boundary;
    // It may leave the frame, yet never the room, where nobody could fetch it back.
    const [maxX, maxY] = [
      (width + this.picture.naturalWidth * this.zoom) / 2 - 2 * KEY_STEP,
      (height + this.picture.naturalHeight * this.zoom) / 2 - 2 * KEY_STEP,
    ];
    // With a room 300 wide and a picture shown 267 wide, x stays within 263.5 either way, which
    // leaves a strip of 20 in the room.
    this.offset = { x: within(x, -maxX, maxX), y: within(y, -maxY, maxY) };
    this.draw();
    // All moving and zooming passes here, even the first zoom made by fill, which therefore takes
    // the note back.
    noteInput(this.el);
  }

  /** The picture grows around what stands in the frame's middle. */
  private zoomTo(zoom: number): void {
    const before = this.zoom;
    this.zoom = within(zoom, ZOOM.min, ZOOM.max);
    const { x, y } = this.offset;
    // The factor uses the limited zoom, so nothing drifts once a limit is reached. From zoom 1 to
    // 1.5 an offset of 30 becomes 45.
    this.moveTo((x * this.zoom) / before, (y * this.zoom) / before);
  }

  private draw(): void {
    const { picture, zoom, offset } = this;
    const { width, height } = this.options.boundary;
    Object.assign(picture.style, {
      width: `${(100 * picture.naturalWidth * zoom) / width}%`,
      left: `${50 + (100 * offset.x) / width}%`,
      top: `${50 + (100 * offset.y) / height}%`,
      visibility: 'visible',
    });
    const slider = this.el.querySelector<HTMLInputElement>('input')!;
    // Setting the value by script fires no input event, so this doesn't come back through onSlide.
    // The slider may round to its step, while the zoom field stays exact.
    slider.value = String(Math.log(zoom));
    slider.setAttribute('aria-valuetext', `${Math.round(zoom * 100)} %`);
  }

  private followPinch(): void {
    const { room } = this;
    let start: { distance: number; zoom: number } | undefined;
    const distanceOf = ({ touches: [one, other] }: TouchEvent) =>
      one && other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 0;
    room.addEventListener('touchstart', (event) => {
      const distance = distanceOf(event);
      // Each finger that comes down measures anew. A single one has the distance 0 and starts no
      // pinch.
      start = distance ? { distance, zoom: this.zoom } : undefined;
    });
    room.addEventListener('touchmove', (event) => {
      // Reckoned from the pinch's start, not from the last move: fingers that go from 100 to 150
      // apart give 1.5 times the zoom they began with.
      if (start) this.zoomTo((start.zoom * distanceOf(event)) / start.distance);
    });
  }
}
