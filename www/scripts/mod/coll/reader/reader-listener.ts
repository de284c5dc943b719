/*
 * Holds the state of one document in a source reader and turns presses in its block into requests
 * that capture it, take it back or mark it as read. onStick and removeDocument set the action and
 * lead to doStick, which gathers the fields, queues the request behind the one before and has
 * StickControls show the result. If the server lacks what it needs for the comments, a dialog asks
 * for a descriptor and sends it in a further request. Captures are made known through hub and,
 * when a score was passed, ventChannel; readerListenerOf finds the listener by its id.
 */
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { change, type Answer } from '@classic/shell/io/ask';
import { RequestFailure } from '@classic/shell/io/failure';
import { stringifyRequest } from '@classic/shell/io/query';
import { send } from '@classic/shell/io/transport';
import { htmlLabel } from '@classic/shell/labels';
import { byId } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { widgetManager } from '@classic/shell/widget-manager';
import { Events } from '@/events';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { StickControls } from './stick-controls';

const CAPTURE = 'update_url_stick';
const REMOVE = 'delete_url_stick';
/**
 * Stands in initialRelevance while the document isn't captured. It is distinct from -1, with which
 * relevance begins.
 */
const NOT_CAPTURED = -2;
/**
 * ALWAYS adds get_comments to what doStick sends without asking; ON_DEMAND asks before a document
 * is first captured. With any other value neither happens.
 */
const Comments = { ALWAYS: 1, ON_DEMAND: 2 };

type StickAction = typeof CAPTURE | typeof REMOVE;
type Stick = { fields: { relevance: Id }; payload: { id_art?: Id } };

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** With the type "missing_info" the document is captured, but its comments can't be found without a descriptor. */
    'coll.update_url_stick': Stick;
    'coll.delete_url_stick': Stick;
    'coll.create_talk_source': { fields: { descriptor: string; art_id?: Id } };
  }
}

type Given =
  | 'idContainer'
  | 'idRubrique'
  | 'base64Res'
  | 'sourcekey'
  | 'url'
  | 'docid'
  | 'relevance'
  | 'initialRelevance';

/**
 * get_comments is listed apart because the field it fills has a different name, getComments.
 */
export type ReaderParams = Partial<
  Pick<qivSourcesReaderListener, Given | 'action' | 'crc32Url' | 'initialImage' | 'indicator'>
> & { get_comments?: Id | false };

/** Captures one document of a source reader into a section, takes that back, and marks it as read. */
export class qivSourcesReaderListener {
  /** The widget or viewer that shows the document. */
  idContainer: Id = 0;
  idRubrique: Id = 0;
  /** The server's record of the result, which goes back as it came. */
  base64Res = '';
  sourcekey: Id | false = false;
  url: string | false = false;
  docid: Id | false = false;
  relevance: Id = -1;
  initialRelevance: Id = NOT_CAPTURED;
  /** That of the next request alone. */
  action: StickAction | false = false;
  crc32Url: Id | false = false;
  /** The rate bar's picture for a document that isn't captured. */
  initialImage: string | false = false;
  getComments: Id | false = false;
  indicator: Id | false = false;
  params: ReaderParams;

  /** Quick ratings reach the server in their order. */
  private lastRequest: Promise<unknown> = Promise.resolve();

  /**
   * Without an id or without params the fields keep their defaults and nothing is registered;
   * initParams can do both later.
   */
  constructor(
    public id: Id = '',
    params?: ReaderParams,
  ) {
    this.params = params ?? {};
    if (id !== '' && params) this.initParams(id, params);
  }

  /**
   * Sets the state anew, with the default for whatever params leaves out, so nothing of an earlier
   * document stays behind. The queue in lastRequest isn't touched, so a request under way still
   * comes before the next.
   */
  initParams(id: Id, params: ReaderParams): void {
    this.id = id;
    this.params = params;
    this.idContainer = params.idContainer ?? 0;
    this.idRubrique = params.idRubrique ?? 0;
    this.base64Res = params.base64Res ?? '';
    this.sourcekey = params.sourcekey ?? false;
    this.url = params.url ?? false;
    this.docid = params.docid ?? false;
    this.relevance = params.relevance ?? -1;
    this.initialRelevance = params.initialRelevance ?? NOT_CAPTURED;
    this.action = params.action ?? false;
    // Unlike the fields above, this and the next three also take 0 and an empty text as absent.
    this.crc32Url = params.crc32Url || false;
    this.initialImage = params.initialImage || false;
    this.getComments = params.get_comments || false;
    this.indicator = params.indicator || false;
    // Comes last, when the id and the state are complete.
    widgetManager.tryRegisterWidget(this, true);
  }

  getId = () => this.id;
  setIdContainer = (id: Id) => void (this.idContainer = id);
  setIdRubrique = (id: Id) => void (this.idRubrique = id);
  setBase64Res = (text: string) => void (this.base64Res = text);
  setRelevance = (value: Id) => void (this.relevance = value);
  setAction = (action: StickAction) => void (this.action = action);
  setCrc32Url = (value: Id) => void (this.crc32Url = value);

  /** It holds nothing but its registration. */
  remove(): void {}

  /** Answers whether the document was captured, so that a rate bar can go back. */
  onStick(clicked: Element, relevanceScore?: number): Promise<boolean> | false {
    // A section id may come as text, and "0" is truthy, so it is tested by itself. The answer is
    // then a plain false and not a promise.
    if (!this.idRubrique || this.idRubrique === '0') {
      showInformDialog(htmlLabel('id_rubrique_missing'));
      return false;
    }
    this.action = CAPTURE;
    // The question comes up only on demand and only before a first capture; a changed rating of a
    // captured document goes straight through.
    if (Number(this.getComments) !== Comments.ON_DEMAND || Number(this.initialRelevance) !== NOT_CAPTURED)
      return this.doStick(clicked, false, relevanceScore);
    // A no still captures the document, just without its comments.
    return askAboutComments().then((withComments) => this.doStick(clicked, withComments, relevanceScore));
  }

  removeDocument(clicked?: Element | null): void {
    if (!clicked) return;
    this.action = REMOVE;
    void this.doStick(clicked, false);
  }

  /** It tells a failure itself, and then answers false. */
  doStick(clicked?: Element | null, forceComments = false, relevanceScore?: number): Promise<boolean> {
    const block = clicked?.closest('.document_block');
    if (!block) return Promise.resolve(false);
    const controls = new StickControls(block);
    // The action is taken and set back before the request is sent. A removal that fails or still
    // waits therefore can't turn the next call into a removal too.
    const action = this.action || CAPTURE;
    this.action = CAPTURE;
    // Gathered at the press and not when the request gets its turn, so a later change of the state
    // doesn't alter one that is waiting. A score that is missing or 0 gives way to the one in the
    // block.
    const fields = {
      ...this.documentFields(),
      relevance: relevanceScore || controls.relevance,
      indicator: this.indicator,
      ...((forceComments || Number(this.getComments) === Comments.ALWAYS) && { get_comments: 1 }),
    };
    // Runs once the request before it has settled, so the waiting sign appears only then.
    const request = async () => {
      const endWaiting = controls.showWaiting();
      // The waiting sign is taken away after a failure too, and the lines below are then skipped,
      // so the controls keep their former state.
      const answer = await change(`coll.${action}`, fields).finally(endWaiting);
      this.onRequestCompleted(block, answer, relevanceScore, action);
      hub.fire(ClassicEvents.ON_CAPTURE_CHANGED);
      // The document is captured even so, which is why the controls are updated first and the
      // result is still true.
      if (answer.respType === 'missing_info') this.askForDescriptor(block, answer);
      return true;
    };
    // Turning a failure into false also keeps the queue going: were lastRequest to reject, the
    // next request would be skipped along with it.
    const outcome = this.lastRequest.then(request).catch((error: unknown) => {
      tellFailure(error);
      return false;
    });
    return (this.lastRequest = outcome);
  }

  onRequestCompleted(
    block: Element,
    { YUIParam }: Answer<Stick['payload']>,
    score?: number,
    sent: StickAction = CAPTURE,
  ): void {
    const controls = new StickControls(block);
    if (sent === REMOVE) {
      // With this the document counts as new again, so the next onStick may ask about its comments
      // once more.
      this.initialRelevance = NOT_CAPTURED;
      return controls.showRemoved(this.initialImage);
    }
    const docId = YUIParam.id_art;
    // Takes the score that was passed, or else the one in the block: 3 passed over a field of 2
    // gives 3.
    this.initialRelevance = score || controls.relevance;
    // Only a score passed by the caller is announced, and only if the answer names the document;
    // one read from the block stays silent.
    if (score && docId !== undefined)
      ventChannel.trigger(Events.SOURCE_READER_AFTER_CAPITALIZE, { docId, score });
    controls.showCaptured(docId);
  }

  askForDescriptor(_block: Element, { YUIParam }: Answer<Stick['payload']>): void {
    const query = stringifyRequest({
      action: 'ask_descriptor_message',
      mod: 'sources',
      descriptor: 1,
      url: this.url,
    });
    const create = async () => {
      // Read when the user confirms, since the field belongs to the dialog and holds the user's
      // entry only then.
      const descriptor = byId<HTMLInputElement>('bm_descriptor_helper')?.value ?? '';
      await change('coll.create_talk_source', {
        ...this.documentFields(),
        descriptor,
        art_id: YUIParam.id_art,
      });
      return true;
    };
    showQIVDialog(`ajax.php?${query}`, create, 'track_comments_diag', htmlLabel('space_conf_talk_conf'), {
      modal: true,
      validateLabel: htmlLabel('main_follow'),
    });
  }

  /**
   * Goes out at once, outside the queue of captures, and changes the look only after success.
   */
  onRead(clicked: Element): void {
    const query = stringifyRequest({
      mod: 'coll',
      action: 'update_url_read',
      crc32_url: this.crc32Url,
      read: true,
    });
    send(`ajax.php?${query}`, { method: 'GET' }, (outcome, response) => {
      // A failure is told and the document stays unread. Any other outcome but success ends
      // silently on the next line.
      if (outcome === 'failure') tellFailure(new RequestFailure('status', response));
      if (outcome !== 'success') return;
      // If the pressed element lies in no such block, the server has the mark but nothing changes
      // in the page.
      const classes = clicked.closest('.my_srcread_res')?.classList;
      classes?.remove('article_unread');
      classes?.add('article_read');
    });
  }

  /**
   * Identifies the document in the same way for captures, removals and new descriptors, under the
   * names the server expects.
   */
  private documentFields() {
    return {
      id_rubrique: this.idRubrique,
      base64_res: this.base64Res,
      url: this.url,
      sourcekey: this.sourcekey,
      docid: this.docid,
      id_container: this.idContainer,
    };
  }
}

/** Leaving the question counts as a no. */
const askAboutComments = () =>
  new Promise<boolean>((resolve) => {
    const agree = () => {
      resolve(true);
      return true;
    };
    showConfirmDialog(htmlLabel('confirm_get_comments'), agree, html`${settings.QIV_MAIN_TITLE}`, {
      validateLabel: htmlLabel('main_yes'),
      closeLabel: htmlLabel('main_no'),
      // A promise settles once, so if the dialog also reports its closing after a yes, this no
      // longer changes the answer.
      handleClose: () => resolve(false),
    });
  });

/** The one that is registered for a document. */
export function readerListenerOf(docId: Id): qivSourcesReaderListener | undefined {
  // The registry is shared with other widgets, so an id may belong to one of another kind; that
  // counts as none.
  const widget = widgetManager.getWidgetWithId(docId);
  return widget instanceof qivSourcesReaderListener ? widget : undefined;
}
