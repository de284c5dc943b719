import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import RelevanceOverviewView, { type RelevanceOverviewOptions } from './relevance-overview.view';

interface IndexedOverviewOptions extends RelevanceOverviewOptions {
  key?: string;
  classicAnchor?: string;
}

/** The answer doesn't say whose it is: only who has asked last listens, since an earlier capture may have failed. */
let asking: RelevanceOverviewIndexedView | undefined;

function takeTurn(view: RelevanceOverviewIndexedView): void {
  asking?.stopListening(ventChannel, Events.SOURCE_READER_AFTER_CAPITALIZE);
  asking = view;
}

/** A vote for a document that the platform doesn't hold: the classic page takes it in first ("captured"). */
export default class RelevanceOverviewIndexedView extends RelevanceOverviewView<IndexedOverviewOptions> {
  prepareData(): void {
    this.onModelReady();
  }

  __onClickVote(): void {
    const { key, classicAnchor } = this.options;
    if (this.documentId) {
      super.__onClickVote();
      return;
    }
    if (!this.getVoteScore()) return;
    takeTurn(this);
    this.listenToOnce(
      ventChannel,
      Events.SOURCE_READER_AFTER_CAPITALIZE,
      ({ docId, score }: CapturedVote) => {
        asking = undefined;
        this.documentId = docId;
        this.trigger('captured', docId);
        this.vote(score);
      },
    );
    window.onSourceReaderIndicatorClickAfter?.(key, classicAnchor, this.getVoteScore());
  }
}

interface CapturedVote {
  docId: Id;
  score: number;
}

declare global {
  interface Window {
    /** The classic source reader takes a document into the platform, with a first score. */
    onSourceReaderIndicatorClickAfter?(key?: string, classicAnchor?: string, score?: number): void;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The classic source reader has taken a document into the platform. */
    [Events.SOURCE_READER_AFTER_CAPITALIZE](vote: CapturedVote): void;
  }
}
