/*
 * Shows how many indexed documents each part of a query finds, so that one can see which part
 * narrows the result. The texts are gathered once, and `explain` then walks down the parsed query
 * and tests every part against them.
 */
import type { ClassicModule } from '../../core/classic-module';
import { parseQuery, testOf, type QueryPart } from '../../core/text-query';
import { words } from '../../core/words';
import { searchedText } from '../../domain/documents';

const OPERATORS = {
  all: words('All of these', 'Tous ces éléments'),
  any: words('One of these', 'L’un de ces éléments'),
  not: words('Without', 'Sans'),
};

export default {
  /** Each part with the number of documents that it finds in the index. */
  explain_query(call) {
    const query = call.asked.texts('query')[0];
    const texts = call
      .table('indexed-documents')
      .all()
      .map((document) => searchedText(document, call));
    // A group is counted by its own test, not from its children: two terms under "all" may find 5
    // and 3 documents and the group only 2.
    const explain = (part: QueryPart): object => ({
      count: texts.filter(testOf(part)).length,
      ...(typeof part === 'string'
        ? { label: part }
        : { label: call.say(OPERATORS[part.operator]), children: part.parts.map(explain) }),
    });
    // Without a query nothing is parsed.
    return { YUIParam: { data: query && explain(parseQuery(query)) } };
  },
} satisfies ClassicModule;
