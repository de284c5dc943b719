import type { Placement } from '@floating-ui/dom';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { t } from '@/lib/i18n';
import { Collection, MnObject, type AnyView, type Model } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** How far a document is trusted. */
export interface FakeLevel {
  value: number;
  key: string;
  /** A name of the palette; readers know the levels by it. */
  color: string;
  /** The class of a text on that colour. */
  textColor?: string;
}

/** Nobody has judged the document. */
export const NO_LEVEL = -1;

const ON_DARK = 'text-primary-on-dark';

const levels = new Collection<Model<FakeLevel>>([
  { value: 4, key: 'reliable', color: 'green-800' },
  { value: 3, key: 'imprecise', color: 'amber-700', textColor: ON_DARK },
  { value: 2, key: 'backdoor', color: 'light-blue-500', textColor: ON_DARK },
  { value: 1, key: 'untrustable', color: 'grey-500', textColor: ON_DARK },
  { value: 0, key: 'fake', color: 'red-a700' },
  { value: NO_LEVEL, key: 'proof', color: 'grey-50', textColor: 'text-hint-on-light' },
]);

/** The view that owns the controller. */
export interface FakeLevelRoot extends AnyView {
  showTooltip(place: { key: string; parentElement: HTMLElement; position: Placement }): void;
  hideTooltip(): void;
}

export interface FakeLevelOptions {
  model?: CapitalizedDocument;
  editable?: unknown;
  rootView?: FakeLevelRoot;
}

/** A document's truth level and how it changes; also the one source of the levels. Triggers "changeFakeLevel". */
export default class FakeLevelSelectorController extends MnObject<FakeLevelOptions> {
  declare readonly model: CapitalizedDocument;
  declare private editable: boolean;

  preinitialize({ model = new CapitalizedDocument(), editable }: FakeLevelOptions = {}) {
    Object.assign(this, { model, editable: Boolean(editable ?? model.get('permissions')?.edit) });
  }

  getFakeLevelValue(): Model<FakeLevel> | undefined {
    return levels.findWhere({ value: Number(this.model.get('truth') ?? Number.NaN) });
  }

  getFakeLevelLabel(level?: Model<FakeLevel>): string {
    return this.getFakeLevelLabelfromStringValue(level?.get('key'));
  }

  getFakeLevelLabelfromStringValue(key?: string): string {
    return key ? t(`main:fake-level.options.${key}`) : '';
  }

  isEditable(): boolean {
    return this.editable;
  }

  getAllFakeLevels(): Collection<Model<FakeLevel>> {
    return levels;
  }

  /** Changes the level here or, with `remoteProcess`, on the server: the document then follows its answer. */
  changeFakeLevel(key: string, { remoteProcess = false } = {}): void {
    this.options.rootView?.hideTooltip();
    const fakeLevelValue = levels.findWhere({ key })?.get('value');
    if (fakeLevelValue === undefined) return;
    const { model } = this;
    if (remoteProcess) {
      mainChannel.request('store:capitalized-document:update-fake-level', {
        data: { fakeLevelValue, model },
      });
    } else {
      model.set({ truth: fakeLevelValue });
      this.trigger('changeFakeLevel', { fakeLevelValue });
    }
  }
}
