/*
 * Shares charts with a title and comment, and exports them as a document for Word. Pictures come
 * from the client: `saveChartPicture` keeps one per widget for the export, while `shareChart`
 * takes its own with the request. `export` draws a form whose checkboxes are named by widget id,
 * and `exportedCharts` reads those names back as the keys of the body. Shared charts and pictures
 * are held in memory and end with the process.
 */
import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { badRequest } from '../../core/refusal';
import { words } from '../../core/words';
import type { Widget } from '../../data/widgets';
import type { World } from '../../data/world';
import { widgetsOf } from '../../domain/topic-pages';
import type { ClassicModule } from '../../core/classic-module';
import { refuse } from '../pieces/answers';
import { isChart } from '../pieces/widget-boxes';
import { checkBox, fieldGroup, form, textArea, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { sentPicture } from '../pieces/sent-picture';

interface SharedChart {
  title: string;
  comment: string;
  author: string;
  image: string;
}

/**
 * Each world has its own list, which goes when the world does.
 */
const shared = new WeakMap<World, SharedChart[]>();
/**
 * The key is the record itself, not its id, so a picture is found as long as the table returns the
 * same object.
 */
const pictures = new WeakMap<Widget, string>();

/** The latest first. */
export const sharedCharts = ({ world }: Call) => shared.get(world) ?? [];

/** The ticked charts as a document for Word. */
export function exportedCharts(call: Call): string {
  // Browsers don't send unticked checkboxes, so an empty body means that nothing was chosen.
  if (Object.keys(call.body).length === 0)
    throw badRequest(words('Choose at least one chart.', 'Choisissez au moins un graphique.'));
  // Every key of the body is looked up as a widget, so the form may hold no other named field. A
  // chart whose picture wasn't saved beforehand keeps its heading alone.
  const parts = Object.keys(call.body).map((id) => {
    const widget = call.find('widgets', id);
    const picture = pictures.get(widget);
    return html`<h2>${widget.name}</h2>
      ${picture && html`<img src="${picture}" width="600" alt="" />`}`;
  });
  return String(
    html`<html>
      <meta charset="utf-8" />${parts}
    </html>`,
  );
}

export default {
  shareGraph(call) {
    const { name } = call.find('widgets', call.asked.text('id'));
    return {
      html: form('share_chart_form', {}, [
        textField({
          name: 'title',
          id: 'f_title',
          label: call.say(words('Title', 'Titre')),
          value: name,
          required: true,
        }),
        textArea({ name: 'comment', id: 'f_comment', label: call.say(words('Comment', 'Commentaire')) }),
      ]),
    };
  },

  shareChart(call) {
    call.need('editor');
    // The title is trimmed, so one of spaces is refused; the comment stays as typed.
    const [title, comment] = [asText(call.body.title).trim(), asText(call.body.comment)];
    if (!title)
      return refuse(call, words('Give the chart a title.', 'Donnez un titre au graphique.'), 'title');
    const chart = { title, comment, author: call.user.name, image: sentPicture(call) };
    // A new array goes in, so a list that `sharedCharts` returned earlier doesn't change under its
    // reader.
    shared.set(call.world, [chart, ...sharedCharts(call)]);
    return {};
  },

  export(call) {
    const charts = widgetsOf(call.find('dashboards', call.asked.text('my')), call).filter(isChart);
    // The id becomes the field's name because `exportedCharts` reads names, not values. All charts
    // start out ticked.
    const choices = charts.map(({ id, name }) => checkBox({ name: id, label: name, checked: true }));
    return {
      YUIParam: { title: label(call, 'space_export_update_dialog_label'), width: 420 },
      html: html`<form id="exportArea" name="exportArea" method="POST" action="/mod/space/export.php">
        ${fieldGroup(call.say(words('Charts to export', 'Graphiques à exporter')), choices)}
      </form>`,
    };
  },

  saveChartPicture(call) {
    pictures.set(call.find('widgets', call.asked.text('boxId')), sentPicture(call));
    return {};
  },
} satisfies ClassicModule;
