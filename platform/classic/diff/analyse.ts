/* An analysis of the documents that are selected, or of a basket. */
import { bringForward } from '../../analyses/desk';
import { createAnalysis } from '../../analyses/runs';
import type { ClassicModule } from '../../classic-pages';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { blankSearch } from '../../data/analyses';
import { articlesOfBasket } from '../../newsletter-articles';
import { NAME, objectionTo, typed } from '../nlyz/search';
import { countOf } from '../nlyz/shared';
import { refuse } from '../pieces/answers';
import { form, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { script } from '../pieces/script';

/** The dialog's caller runs it, and may wait for its promise. */
const ADV_ACTION = `window.advAction = () => Qiv.getDialogManager().getDialogWithId('diag_ag_analyse').submit()
  .then(() => { Qiv.setCurrentModule({ mod: 'nlyz', section: 'nlyz_cur' }); return true; });`;

const USUAL_NAME = words('A selection of documents', 'Une sélection de documents');

function basketOf(call: Call) {
  const id = call.asked.text('id_basket');
  return id ? call.find('baskets', id) : undefined;
}

export default {
  ag_analyse(call) {
    const [basket, selected] = [basketOf(call), call.asked.list('f_doc')];
    const ids =
      selected.length > 0 || !basket
        ? selected
        : articlesOfBasket(basket.id, call).map(({ article }) => article);
    if (ids.length === 0)
      return refuse(call, words('Select some documents first.', 'Sélectionnez d’abord des documents.'));
    const value = basket?.name ?? call.say(USUAL_NAME);
    const name = textField({
      name: 'name',
      id: 'nlyz_name',
      label: call.say(NAME),
      value,
      hint: countOf(call, ids.length),
    });
    return {
      YUIParam: { title: label(call, 'nlyz_new') },
      html: html`${form('global', { mod: 'diff', action: 'ag_analyse_validate', f_doc: ids.join() }, name)}
      ${script(ADV_ACTION)}`,
    };
  },

  ag_analyse_validate(call) {
    const search = { ...blankSearch, among: call.asked.list('f_doc') };
    const name = typed(call, 'name');
    const objection = objectionTo(call, name, search);
    if (objection) return refuse(call, objection);
    bringForward(call, createAnalysis(call, name, search));
    return {};
  },
} satisfies ClassicModule;
