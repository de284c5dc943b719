import { showQIVDialog, type DialogForm } from '@classic/dialogs/form-dialog';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { keepLook, takeLook } from '@classic/shell/history';
import { hub } from '@classic/shell/hub';
import { ask, change, type Answer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId, one, whenPresent } from '@classic/shell/nodes';
import { renewOwner } from '@classic/shell/owner';
import type { Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';

type FollowUp = (this: conversation) => void;

function refuse(dialog: DialogForm, field: string, reason: Html): false {
  dialog.showProblem(reason);
  dialog.getBody().querySelector<HTMLElement>(`#${field}`)?.focus();
  return false;
}

const orTell = (sent: Promise<true>): Promise<boolean> =>
  sent.catch((error: unknown) => {
    tellFailure(error);
    return false;
  });

/**
 * The contributions to one publication. Its three changes tell their failures themselves, and answer whether the
 * server has accepted them.
 */
export class conversation {
  id: Id = 0;
  /** Selects the element that shows the server's page of the thread. */
  anchor: string | false = false;
  publication_id: Id = 0;
  comByPages = 20;
  currentPage = 0;
  chronological = false;
  /** 0 for a visitor, who gives a name and an e-mail address. */
  user_id: Id = 0;
  type = 'km_document';

  getId = () => this.id;
  setId = (id: Id) => void (this.id = id);
  setPublicationId = (id: Id) => void (this.publication_id = id);
  setAnchor = (anchor: string | false) => void (this.anchor = anchor);
  setCommentsPerPage = (count: number) => void (this.comByPages = count);
  setCurrentPage = (page: number) => void (this.currentPage = page);
  setUserId = (id: Id) => void (this.user_id = id);
  setType = (type: string) => void (this.type = type);
  setChronological = (flag: boolean) => void (this.chronological = flag);
  inverseOrder = () => this.setChronological(!this.chronological);

  display(): void {
    if (!this.anchor) return;
    const name = `thread ${this.id}`;
    // "Back" and a reload come back to its order and page.
    Object.assign(this, takeLook(name));
    const { chronological, currentPage } = this;
    keepLook(name, { chronological, currentPage });
    whenPresent(this.anchor, (place) => {
      const focused = document.activeElement as HTMLElement | null;
      const spot = noteSpot(place.contains(focused) ? focused : null);
      const shown = loadInto(place, async ({ signal }) => {
        const fields = { ...this.inThread(), chronological: this.chronological ? '1' : '0' } as const;
        return asHtml((await ask('conso.showConversation', fields, { signal })).html);
      });
      // The button that turns the page or the order is drawn anew.
      void shown.then(() => {
        if (document.activeElement === document.body) returnFocusTo(spot(), { preventScroll: true });
      });
    });
  }

  /** The form for a new contribution (0) or for one that is there. It stays until the server has accepted. */
  showEditDialog(commentId: Id = 0, content?: string, callback?: FollowUp): void {
    const isNew = !Number(commentId);
    const query = stringifyRequest({
      mod: 'conso',
      section: 'view',
      action: isNew ? 'addContribution' : 'updateContribution',
      conversation_id: this.id,
      ...(content && { content }),
    });
    const validate = (dialog: DialogForm) => {
      const data = dialog.getData();
      const text = String(data.comment ?? '');
      const isVisitor = !Number(this.user_id);
      const [name, mail] = isVisitor ? [data.name, data.mail].map((value) => String(value ?? '').trim()) : [];
      if (isVisitor && !(name && mail))
        return refuse(dialog, name ? 'mail' : 'name', htmlLabel('diff_error_name_mail'));
      if (!text.trim()) return refuse(dialog, 'comment', htmlLabel('diff_error_comment'));
      return isNew ? this.add(text, name, mail, callback) : this.modify(commentId, text, callback, content);
    };
    function onValidate(this: DialogForm) {
      return validate(this);
    }
    showQIVDialog(`mod.php?${query}`, onValidate, 'contribution_dialog', null, {
      modal: true,
      validateLabel: htmlLabel(isNew ? 'conso_publish_action' : 'main_save'),
    });
  }

  showDeleteDialog(contributionId: Id, callback?: FollowUp): void {
    showConfirmDialog(
      htmlLabel('diff_confirm_delete_input'),
      () => this.remove(contributionId, callback),
      htmlLabel('main_delete'),
      { validateLabel: htmlLabel('main_delete') },
    );
  }

  addContribution(content: string, name?: string, mail?: string, callback?: FollowUp): Promise<boolean> {
    return orTell(this.add(content, name, mail, callback));
  }

  modifyContribution(contributionId: Id, content: string, callback?: FollowUp): Promise<boolean> {
    return orTell(this.modify(contributionId, content, callback));
  }

  deleteContribution(contributionId: Id, callback?: FollowUp): Promise<boolean> {
    return orTell(this.remove(contributionId, callback));
  }

  /** False when the page lacks the contribution's body or its marker. */
  toggleContribution(contributionId: Id): boolean {
    const [body, marker] = [byId(`com_body_${contributionId}`), byId(`triangle_com_${contributionId}`)];
    if (!body || !marker) return false;
    const shows = body.style.display === 'none';
    body.style.display = shows ? '' : 'none';
    marker.classList.toggle('open', shows);
    marker.classList.toggle('close', !shows);
    if (marker.hasAttribute('aria-expanded')) marker.setAttribute('aria-expanded', String(shows));
    return true;
  }

  firePublicationEvent(): void {
    if (this.type === 'kmdocument') hub.fire(ClassicEvents.ON_KMDOC_UPLOADED);
    if (this.type === 'question') hub.fire(ClassicEvents.ON_QUESTION_UPLOADED);
  }

  /* A dialog tells by itself why what it has sent was refused. */

  private add(content: string, name?: string, mail?: string, callback?: FollowUp): Promise<true> {
    const fields = { ...this.inThread(), page: 0, content, id_user: this.user_id, name, mail };
    return this.follow(change('conso.addContribution', fields), true, callback);
  }

  /** `former` is the text that the form began with: somebody may have saved another one since. */
  private modify(contributionId: Id, content: string, callback?: FollowUp, former?: string): Promise<true> {
    const opened = former === undefined ? {} : { opened: JSON.stringify({ text: former }) };
    const fields = { ...this.inThread(), content, comment_id: contributionId, ...opened };
    return this.follow(change('conso.updateContribution', fields), false, callback);
  }

  private remove(contributionId: Id, callback?: FollowUp): Promise<true> {
    const fields = { ...this.inThread(), comment_id: contributionId };
    return this.follow(change('conso.removeContribution', fields), true, callback);
  }

  private inThread() {
    return { conversation_id: this.id, page: this.currentPage };
  }

  private async follow(request: Promise<Answer>, changesCount: boolean, callback?: FollowUp): Promise<true> {
    // Found now: by the time of the answer, another thread may have an element of that name.
    const place = this.anchor && one(this.anchor);
    const answer = await request;
    if (this.anchor && !(place && place.isConnected)) return true;
    if (place) {
      // A page that is still on its way is older than this one.
      renewOwner(place);
      showFragment(place, asHtml(answer.html));
    }
    if (changesCount) this.firePublicationEvent();
    callback?.call(this);
    return true;
  }
}
