/* Putting an analysis on a topic of the portal. */
import { criterionChoices } from '../../analyses/criteria';
import { askedAnalysis, lookAt } from '../../analyses/desk';
import { axisId } from '../../analyses/study';
import { analysisWidget } from '../../analyses/topic-widget';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { Analysis } from '../../data/analyses';
import { mayChange, topicsOf, widgetsOf } from '../../domain/topic-pages';
import type { ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { form, selectField, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { button } from '../pieces/page';
import { js } from '../pieces/script';
import { NOT_ALLOWED, queryOf, STRIP, typed } from '../pieces/workbench';
import { typesFor } from './home';
import { askedAxis } from './values';

const TITLE = words('Put on a topic', 'Placer sur un sujet');

/**
 * The kind of chart is settled in the browser at the moment of the click, not when the button is
 * drawn. The onclick therefore has two parts: a statement that reads the choice, then the call
 * that opens the dialog and uses it.
 */
export function topicButton(call: Call, { id }: Analysis) {
  // The query ends in an open `graphType=`, so whatever the script appends becomes that field's
  // value. Anything added to the address after it would end up inside the chart type.
  const address = `ajax.php?${queryOf({ action: 'topic_form', nid: id })}&graphType=`;
  // With no active tab, or a tab without the chart selector, this yields an empty string instead
  // of throwing. The dialog still opens.
  const chosen = `const chosen = ${STRIP}.getTabActive()?.panel.querySelector('#nlyz_graph_type')?.value ?? '';`;
  return button({
    label: call.say(TITLE),
    icon: 'view-dashboard',
    onclick:
      chosen +
      js`showQIVDialog(${address} + chosen, false, 'topicDialog', null, ${{ modal: true, validateLabel: label(call, 'main_add') }})`,
  });
}

export default {
  topic_form(call) {
    const analysis = askedAnalysis(call);
    // The form offers the topics that this user may change, so an empty list here is refused below
    // rather than shown as an empty selector.
    const topics = topicsOf(call).filter((topic) => mayChange(call, topic));
    if (topics.length === 0)
      return refuse(call, words('You have no topic of your own.', 'Vous n’avez aucun sujet à vous.'));
    // The criterion starts at the axis the user was last looking at. Its choices come in groups,
    // which are merged into one flat record; a key present in two groups would keep the label of
    // the later one.
    const fields = [
      selectField({
        name: 'topic',
        label: call.say(words('Topic', 'Sujet')),
        choices: Object.fromEntries(topics.map(({ id, name }) => [id, name])),
      }),
      textField({
        name: 'title',
        label: call.say(words('Title of the chart', 'Titre du graphique')),
        value: analysis.name,
      }),
      selectField({
        name: 'criterion',
        label: call.say(words('What it counts by', 'Ce qu’il compte')),
        value: axisId(lookAt(call, analysis).axis),
        choices: Object.assign({}, ...Object.values(criterionChoices(call))),
      }),
    ];
    // The type passes through the form as a hidden field without a check. It is matched against
    // the criterion in `put_on_topic`, because the criterion can still change in this form.
    const graphType = call.asked.text('graphType');
    const hidden = { mod: 'nlyz', action: 'put_on_topic', nid: analysis.id, graphType };
    return { YUIParam: { title: call.say(TITLE) }, html: form('topic_form', hidden, fields) };
  },

  put_on_topic(call) {
    const [analysis, topic] = [askedAnalysis(call), call.find('dashboards', call.asked.text('topic'))];
    // The right is checked again here, since the request names the topic itself and need not come
    // from the list that `topic_form` built.
    if (!mayChange(call, topic)) return refuse(call, NOT_ALLOWED);
    const axis = askedAxis(call, 'criterion');
    // The chosen kind of chart may not suit the criterion that was chosen after it.
    const type = typesFor(axis).find((name) => name === call.asked.text('graphType'));
    // It leads its page.
    for (const widget of widgetsOf(topic, call)) if (widget.col === 0) widget.vord++;
    // Column 0, order 0 is free because the loop above moved that column down: orders 0, 1, 2
    // became 1, 2, 3. The shift has to come before the add, or the new widget could be moved too.
    // An empty title falls back to the name of the analysis, and `type` is undefined when the
    // chosen chart doesn't suit the axis.
    call.table('widgets').add({
      ...analysisWidget(analysis, axis, type),
      name: typed(call, 'title') || analysis.name,
      dashboard: topic.id,
      creatorId: call.user.id,
      col: 0,
      vord: 0,
    });
    const link = html`<a href="/m/#dashboards/${topic.id}" target="_blank">${topic.name}</a>`;
    const told = html`${call.say(words('The chart is now on', 'Le graphique est maintenant sur'))} ${link}.`;
    return { js: js`showInformDialog(${told}, null, ${call.say(TITLE)});` };
  },
} satisfies ClassicModule;
