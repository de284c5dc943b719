import { foldText } from '../core/fold-text';
import { routes } from '../core/resource';
import { SCENARIO_TERMS } from '../data/term-bases';

export default routes({
  /** What would no longer find a term of the knowledge base if that were renamed. */
  'GET /list/:term/use'({ params: { term = '' }, table }) {
    const names = (value: string) =>
      [term, `!${term}`, `${term}?`].some((name) => foldText(name) === foldText(value)) ||
      value.includes(`!${term}`);
    const rules = table('rules').filter(({ conditions }) => conditions.some(({ value }) => names(value)));
    const scenarios = Object.hasOwn(SCENARIO_TERMS, term) ? SCENARIO_TERMS[term]! : [];
    return { rules: rules.map(({ name }) => ({ name })), scenarios: scenarios.map((name) => ({ name })) };
  },
});
