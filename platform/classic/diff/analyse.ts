/* An analysis of the documents that are selected, or of a basket. */
import { bringForward } from '../../analyses/desk';
import { createAnalysis } from '../../analyses/runs';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words, type Words } from '../../core/words';
import { blankSearch } from '../../data/analyses';
import { articlesOfBasket } from '../../newsletters/articles';
import type { ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { fieldGroup, form, hiddenFields, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { script } from '../pieces/script';
import { countOf, NAME, objectionTo, typed } from '../pieces/workbench';

/** The dialog's caller runs it, and may wait for its promise. */
const ADV_ACTION = `window.advAction = async () => {
  const dialog = Qiv.getDialogManager().getDialogWithId('diag_ag_analyse');
  await dialog.submit();
  // Whoever has left it meanwhile is busy elsewhere.
  if (dialog.get('visible')) Qiv.setCurrentModule({ mod: 'nlyz', section: 'nlyz_cur' });
  return true;
};`;

const USUAL_NAME = words('A selection of documents', 'Une sélection de documents');

const WHOLE_BASKET = words('The whole basket', 'Tout le panier');
const SELECTION = words('The selection', 'La sélection');

/**
 * Without an `id_basket` there is no basket, and the analysis rests on the selected documents
 * alone.
 */
function basketOf(call: Call) {
  const id = call.asked.text('id_basket');
  return id ? call.find('baskets', id) : undefined;
}

export default {
  // Offers a name and the documents for a new analysis. Whichever form the documents take, they
  // are posted as one `f_doc` with commas between the ids, which `ag_analyse_validate` reads back
  // as a list.
  ag_analyse(call) {
    const [basket, selected] = [basketOf(call), call.asked.list('f_doc')];
    const all = basket ? articlesOfBasket(basket.id, call).map(({ article }) => article) : [];
    // The list selects the document that it shows, so a single one says nothing of what is wanted.
    const ids = basket && selected.length <= 1 ? all : selected;
    if (ids.length === 0)
      return refuse(call, words('Select some documents first.', 'Sélectionnez d’abord des documents.'));
    const value = basket?.name ?? call.say(USUAL_NAME);
    // In a basket of 12 with 3 selected, both are offered and the selection is ticked. With 1
    // selected, both are offered too, but the whole basket is ticked. With all 12 selected there
    // is nothing to choose. Outside a basket `all` is empty, so there is never a choice.
    const hasChoice = selected.length > 0 && selected.length < all.length;
    const name = textField({
      name: 'name',
      id: 'nlyz_name',
      label: call.say(NAME),
      value,
      hint: hasChoice ? undefined : countOf(call, ids.length),
    });
    // `own === ids` compares the arrays themselves, not their contents. It works because `ids` is
    // either `all` or `selected`; a copy of them would leave no button ticked.
    const choice = (text: Words, own: string[]) =>
      html`<label class="radio"
        ><input
          type="radio"
          name="f_doc"
          value="${own.join()}"
          ${own === ids && html`checked`}
        />${call.say(text)} (${countOf(call, own.length)})</label
      >`;
    const documents = hasChoice
      ? fieldGroup('Documents', [choice(WHOLE_BASKET, all), choice(SELECTION, selected)])
      : hiddenFields({ f_doc: ids.join() });
    return {
      YUIParam: { title: label(call, 'nlyz_new') },
      html: html`${form('global', { mod: 'diff', action: 'ag_analyse_validate' }, [name, documents])}
      ${script(ADV_ACTION)}`,
    };
  },

  ag_analyse_validate(call) {
    const search = { ...blankSearch, among: call.asked.list('f_doc') };
    const name = typed(call, 'name');
    // The objection is looked for before anything is created, so a refused name or search leaves
    // no analysis behind. What it returns is spread as the remaining arguments of `refuse`.
    const objection = objectionTo(call, name, search);
    if (objection) return refuse(call, ...objection);
    // The empty answer is enough, as the dialog's own script moves on to the analyses after the
    // submit.
    bringForward(call, createAnalysis(call, name, search));
    return {};
  },
} satisfies ClassicModule;
