import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import { isConfirmed } from './confirm';

const guards = new Set<InputGuard>();
let question: Promise<boolean> | undefined;

const isAnyAtStake = () => [...guards].some((guard) => guard.isAtStake());

/** Has the user asked before a link, a button or the closing of the window takes an editor with unsaved input away. */
export default class InputGuard {
  /** For input that no guard knows of. */
  static readonly ask = ask;

  private isChanged = false;
  private isReleased = false;

  /** `holdsDraft` tells of input that has a save of its own, such as an open form within the editor. */
  constructor(private readonly holdsDraft: () => boolean = () => false) {
    guards.add(this);
    window.addEventListener('beforeunload', warnOfUnload);
  }

  noteInput(): void {
    this.isChanged = true;
    this.isReleased = false;
  }

  noteSave(): void {
    this.isChanged = false;
  }

  /** The user has given his input up: the further steps of his way out don't ask again. */
  release(): void {
    this.isReleased = true;
  }

  isAtStake(): boolean {
    return !this.isReleased && (this.isChanged || this.holdsDraft());
  }

  /** For the editor's own ways out. */
  leave(go: () => void): void {
    if (this.isAtStake()) void ask().then((hasAgreed) => hasAgreed && go());
    else go();
  }

  destroy(): void {
    guards.delete(this);
    if (guards.size === 0) window.removeEventListener('beforeunload', warnOfUnload);
  }
}

function warnOfUnload(event: BeforeUnloadEvent): void {
  if (isAnyAtStake()) event.preventDefault();
}

/** Ways out that are tried while the question is open share its answer. */
function ask(): Promise<boolean> {
  const text = (name: string) => t(`main:unsaved-input.${name}`);
  question ??= isConfirmed(text('title'), text('message'), text('leave'), text('stay')).then((hasAgreed) => {
    question = undefined;
    if (hasAgreed) for (const guard of guards) guard.release();
    return hasAgreed;
  });
  return question;
}

mainChannel.reply('states:confirmLeaving', () => (isAnyAtStake() ? ask() : undefined));
