import type { Call } from '../../core/call';
import { escapeHtml } from '../../core/web';
import { documentsOf } from '../../data/widget-contents';
import { worldToday } from '../../domain/world-today';

/** The latest published documents of a topic, as RSS. */
export function feedOf(call: Call): string {
  const page = call.find('dashboards', call.query.text('my'));
  const portal = `${call.request.protocol}://${call.request.host}/m/`;
  const tag = (name: string, text: string) => `<${name}>${escapeHtml(text)}</${name}>`;
  const entry = (title: string, text: string, route: string) =>
    tag('title', title) + tag('description', text) + tag('link', `${portal}#${route}`);
  const items = documentsOf(page, worldToday(call))
    .filter(({ status }) => status === 'publie')
    .slice(0, 20)
    .map(({ id, title, summary, date }) => {
      const published = tag('pubDate', new Date(date * 1000).toUTCString());
      return `<item>${entry(title, summary, `capitalized-documents/${id}`)}${published}</item>`;
    });
  const channel = entry(page.name, page.summary, `dashboards/${page.id}`) + items.join('');
  return `<?xml version="1.0" encoding="utf-8"?><rss version="2.0"><channel>${channel}</channel></rss>`;
}
