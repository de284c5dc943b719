/*
 * Builds the dialog for an advanced search, with criteria in one tab and bouquets in the other,
 * both filled from the values of the request. The search itself isn't run here: the script defines
 * `window.advAction`, which reads the form, adds the flags for the ratings and hands everything to
 * the desk as one query string. The names of the fields are therefore what the script and the
 * receiver of the filter rely on.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { TEXT_LANGUAGES, words, type Words } from '../../core/words';
import { tabbedDialog } from '../pieces/answers';
import { checkBox, fieldGroup, textField } from '../pieces/form';
import { optionalField } from './list-pieces';
import { script } from '../pieces/script';

/** A rating counts once a value is chosen for it, and the bouquets travel as one field. */
const SEND = `window.advAction = () => {
  const form = new FormData(Qiv.one('#adv_search_dialog form'));
  const fields = Object.fromEntries(form);
  const isOn = (name) => (fields[name] ? 1 : '');
  desk.tell('controller:addAdvancedSearchFilter', Qiv.IOTOOLS.stringifyRequest({
    ...fields,
    _CF_select_bouquet: form.getAll('bouquet').join(','),
    chk_rel: isOn('_CF_pertinence'),
    chk_truth: isOn('_CF_preuve'),
    chk_mood: isOn('_CF_mood'),
  }));
};`;

export default {
  advsearch(call) {
    const { asked } = call;
    // `type` gives both the element's id and the request's field to fill it from, while `name` is
    // what gets sent. They differ for the relevance alone, which is sent as `_CF_pertinence` but
    // read from `pertinence`.
    const choice = (name: string, title: Words, texts: Record<string, Words>, type = name) =>
      optionalField(
        call,
        { name, id: `adv_${type}`, label: call.say(title), value: asked.text(type) },
        words('Any', 'Indifférent'),
        call.sayAll(texts),
      );
    // The reliability 0 is a real choice: the form gives it as the text "0", which counts as true,
    // so `chk_truth` becomes 1. Only an empty value leaves a flag empty.
    const criteria = html`<div class="desk-form desk-form--columns">
        ${choice('sfield', words('Look for the words', 'Chercher les mots'), { title: words('In the title', 'Dans le titre'), summary: words('In the summary', 'Dans le résumé') })}
        ${choice('lang', words('Language', 'Langue'), TEXT_LANGUAGES)}
        ${textField({ name: 'domain', id: 'adv_domain', label: call.say(words('Web domain', 'Domaine web')), value: asked.text('domain') })}
        ${choice('_CF_pertinence', words('Relevance, at least', 'Pertinence minimale'), { 1: words('★', '★'), 2: words('★★', '★★'), 3: words('★★★', '★★★') }, 'pertinence')}
        ${choice('_CF_preuve', words('Reliability', 'Fiabilité'), { 4: words('Reliable', 'Fiable'), 3: words('Imprecise', 'Imprécis'), 2: words('Unofficial', 'Officieux'), 1: words('Doubtful', 'Douteux'), 0: words('Fake', 'Faux') })}
        ${choice('_CF_mood', words('Tone', 'Tonalité'), { 1: words('Positive', 'Positif'), 2: words('Neutral', 'Neutre'), 3: words('Negative', 'Négatif') })}
      </div>
      ${script(SEND)}`;
    // The bouquets arrive as `bookmark`, but their boxes are called `bouquet`. The script joins
    // these with `getAll`, because an object made from the form keeps just the last of several
    // equal names: with 3 and 7 ticked, `bouquet` is "7" and `_CF_select_bouquet` is "3,7".
    const chosen = asked.list('bookmark');
    const bouquets = call
      .table('bouquets')
      .all()
      .map(({ id, name }) =>
        checkBox({ name: 'bouquet', label: name, value: id, checked: chosen.includes(id) }),
      );
    return tabbedDialog(
      call,
      [
        { idTab: 'criteria', name: call.say(words('Criteria', 'Critères')), html: criteria },
        {
          idTab: 'bouquets',
          name: 'Bouquets',
          html: html`<div class="desk-form desk-form--boxes">
            ${fieldGroup(call.say(words('Only from the sources of', 'Seulement des sources de')), bouquets)}
          </div>`,
        },
      ],
      call.say(words('Advanced search', 'Recherche avancée')),
    );
  },
} satisfies ClassicModule;
