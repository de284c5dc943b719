/*
 * Estimates from an article's word count how long a short and a long read take, then counts the
 * seconds it is on screen and reports each threshold once it is passed. Focus and visibility
 * events start and stop two intervals: one adds to timeSpent, the other compares it with the
 * thresholds and sends flags. requestStatus links the two flags: the long one waits until the
 * short one is done, and the final states end the tracking.
 */
import type { Id } from '@/lib/mvc';
import { ask } from '@/lib/server';

type Kind = 'short' | 'long';

const DEFAULTS = {
  /** The element whose words are counted, and whose place on screen is watched. */
  articleContentTarget: '.article',
  wordsPerMinute: 230,
  shortReadWhenTimeSpentPercent: 15,
  longReadWhenTimeSpentPercent: 60,
  minShortReadTimeSeconds: 4,
  maxShortReadTimeSeconds: 20,
  minLongReadTimeSeconds: 15,
  maxLongReadTimeSeconds: 180,
  /** In seconds. */
  reportInterval: 2,
  /** How much of an article that is only partly shown must be inside the window. */
  percentOnScreen: 30,
  urlPrefix: '',
};

export type ReadTimeOptions = Partial<typeof DEFAULTS> & { articleId?: Id };

interface FlagAnswer {
  YUIParam?: { result?: unknown };
}

/**
 * Counted after the first attempt, so a flag is sent at most three times.
 */
const RETRIES = 2;

/** Tells the platform that an article was looked at, and then that it was read. Only time in front of it counts. */
export class Plugin {
  readonly options: typeof DEFAULTS & ReadTimeOptions;
  countWords = 0;
  totalReadingTimeSeconds = 0;
  timeRequiredToRead: Record<Kind, number> = { short: 0, long: 0 };
  /**
   * Moves from false to in-progress, then to done, to aborted, or back to false for a retry.
   */
  requestStatus: Record<Kind, 'false' | 'in-progress' | 'done' | 'aborted'> = {
    short: 'false',
    long: 'false',
  };
  nbRequestFails: Record<Kind, number> = { short: 0, long: 0 };
  /** In seconds. */
  timeSpent = 0;
  started = false;
  ended = false;
  private looker?: ReturnType<typeof setInterval>;
  private reporter?: ReturnType<typeof setInterval>;
  private article: HTMLElement | null = null;
  /**
   * One signal holds all three listeners, so a single abort removes them.
   */
  private readonly listening = new AbortController();

  constructor(
    private readonly element: Element,
    options: ReadTimeOptions,
  ) {
    // An option passed explicitly as undefined replaces its default.
    this.options = { ...DEFAULTS, ...options };
    this.init();
  }

  init(): void {
    const { options } = this;
    if (!options.articleId || options.articleId === '0') {
      console.error(`The article ID is required by readTime plugin, given ${options.articleId}`);
      return;
    }
    this.article = this.element.querySelector(options.articleContentTarget);
    this.countWords = this.countWordsInElement(this.article);
    const total = (this.totalReadingTimeSeconds = (this.countWords * 60) / options.wordsPerMinute);
    // The maximum is applied last and so beats a larger minimum. For 460 words at 230 a minute the
    // total is 120 s, which gives 18 s for the short read and 72 s for the long one.
    const share = (percent: number, min: number, max: number) =>
      Math.min(Math.max((total * percent) / 100, min), max);
    this.timeRequiredToRead = {
      short: share(
        options.shortReadWhenTimeSpentPercent,
        options.minShortReadTimeSeconds,
        options.maxShortReadTimeSeconds,
      ),
      long: share(
        options.longReadWhenTimeSpentPercent,
        options.minLongReadTimeSeconds,
        options.maxLongReadTimeSeconds,
      ),
    };
    if (this.article) this.initTimer();
  }

  initTimer(): void {
    const { signal } = this.listening;
    const follow = () => (document.hidden ? this.stopTimer() : this.startTimer());
    document.addEventListener('visibilitychange', follow, { signal });
    window.addEventListener('focus', () => this.startTimer(), { signal });
    window.addEventListener('blur', () => this.stopTimer(), { signal });
    // A page that opens behind another one isn't being read.
    follow();
  }

  startTimer(): void {
    // Focus and visibilitychange can both fire on one return to the page; without this, the
    // earlier intervals would run on with their handles lost and seconds would count twice.
    this.stopTimer();
    if (this.ended) return;
    if (!this.started) this.checkViewport();
    // Set after the first check, so that check adds nothing, and kept through pauses.
    this.started = true;
    this.looker = setInterval(() => this.checkViewport(), 1000);
    this.reporter = setInterval(() => this.report(), this.options.reportInterval * 1000);
  }

  /**
   * Pauses only: the time spent and the listeners stay, so a later focus resumes the count.
   */
  stopTimer(): void {
    clearInterval(this.looker);
    clearInterval(this.reporter);
  }

  /**
   * Final: ended keeps startTimer from running again.
   */
  destroyTimer(): void {
    this.stopTimer();
    this.ended = true;
    this.listening.abort();
  }

  /** Each check but the first stands for the second that has passed. */
  checkViewport(): void {
    if (this.started && this.onScreen()) this.timeSpent++;
  }

  report(): void {
    const { requestStatus, timeRequiredToRead, timeSpent } = this;
    // The end is noticed at the report after the last answer, not when that answer arrives.
    if (this.isFinished()) return this.destroyTimer();
    if (timeSpent > timeRequiredToRead.short) this.sendReadFlag('short');
    if (requestStatus.short === 'done' && timeSpent > timeRequiredToRead.long) this.sendReadFlag('long');
  }

  isFinished(): boolean {
    const { short, long } = this.requestStatus;
    // An aborted short flag is enough, since the long one is sent only after a done short one.
    return short === 'aborted' || (short === 'done' && (long === 'done' || long === 'aborted'));
  }

  sendReadFlag(kind: Kind): void {
    const { options, requestStatus, nbRequestFails } = this;
    // Reports keep calling this while the time is over the threshold; this check makes that
    // harmless.
    if (requestStatus[kind] !== 'false') return;
    requestStatus[kind] = 'in-progress';
    const data = { mod: 'main', action: `confirm_${kind}_read`, art_id: options.articleId, returnJSON: 1 };
    const accepts = (answer: unknown) => (answer as FlagAnswer | null)?.YUIParam?.result === true;
    // Nothing that is shown depends on it, so it counts as no change.
    ask(`${options.urlPrefix}ajax.php`, { method: 'POST', data, accepts }).then(
      () => (requestStatus[kind] = 'done'),
      () => {
        if (nbRequestFails[kind] >= RETRIES) {
          requestStatus[kind] = 'aborted';
          this.destroyTimer();
        } else {
          nbRequestFails[kind]++;
          // Must be reset before the call below, which would otherwise return at its first check.
          // The retry follows at once, without a delay.
          requestStatus[kind] = 'false';
          this.sendReadFlag(kind);
        }
      },
    );
  }

  onScreen(): boolean {
    if (!this.article?.isConnected) return false;
    const { top, bottom, height } = this.article.getBoundingClientRect();
    const room = window.innerHeight;
    if (height === 0) return false;
    if (top >= 0 && bottom <= room) return true;
    // An article taller than the window counts when it covers the window's middle line.
    if (height > room) return room - top > room / 2 && bottom > room / 2;
    // For a height of 200 and 30 percent the margin is 60: in a window of 768 the top may be at
    // most 708, and the bottom must be below 60.
    const margin = (height * this.options.percentOnScreen) / 100;
    return room - margin >= top && bottom - margin > 0;
  }

  /** Translations that are hidden in it aren't read. */
  countWordsInElement(element: Element | null): number {
    const count = (holder: Element | null) => holder?.textContent.match(/\S+/g)?.length ?? 0;
    const hidden = [...(element?.querySelectorAll(':scope > [hidden]') ?? [])];
    // Adjacent elements without white space between them merge into one word in textContent: two
    // hidden paragraphs "a" and "b" count as one together but as two apart, which would give -1.
    return Math.max(
      0,
      hidden.reduce((words, part) => words - count(part), count(element)),
    );
  }
}

/** Starts a tracker for the article in an element. Whoever starts it ends it, by `destroyTimer`. */
export const trackReadTime = (element: Element, options: ReadTimeOptions) => new Plugin(element, options);
