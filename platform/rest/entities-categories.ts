import { asText } from '../core/form';
import { routes } from '../core/resource';

const item = (title: string) => ({ _key: title, title });

/** The categories are those that the entities have: a new one lasts once an entity is saved with it. */
export default routes({
  'GET /entities-categories/List'({ query, table }) {
    const text = (query.text('q') ?? '').toLowerCase();
    const titles = new Set(
      table('entities')
        .all()
        .map(({ category }) => category ?? ''),
    );
    return [...titles]
      .filter((title) => title && title.toLowerCase().includes(text))
      .sort((one, other) => one.localeCompare(other))
      .map(item);
  },
  'POST /entities-categories/Create'(call) {
    return item(asText(call.body.title));
  },
});
