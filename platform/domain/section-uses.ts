import type { Call } from '../core/call';

const FILING = new Set(['section_add', 'section_change', 'document_copy']);

/**
 * The names of what goes by a section in its work: without it a newsletter or a rule would reach for all documents, and
 * a subject would have no place for what it brings. Somebody has to choose another one there first.
 */
export function workOfSection(id: string, { table }: Call): string[] {
  const newsletters = table('newsletters').filter(({ rubriques }) => rubriques.includes(id));
  const subjects = table('subjects').filter(({ section, active }) => active >= 0 && section === id);
  const rules = table('rules').filter(
    ({ rubriques, actions }) =>
      rubriques.includes(id) ||
      actions.some(({ action, parameter }) => FILING.has(action) && parameter.split(',').includes(id)),
  );
  return [...newsletters, ...subjects, ...rules].map(({ name }) => name);
}

/** What may do without a section. */
export function dropSection(id: string, parentId: string | null, { table }: Call): void {
  // Only deleted ones are left in it: whoever restores them finds them in the section above.
  for (const document of table('capitalized-documents').all()) {
    if (!document.rubriques.includes(id)) continue;
    const others = document.rubriques.filter((section) => section !== id);
    document.rubriques = parentId ? [...new Set([...others, parentId])] : others;
  }
  for (const page of table('dashboards').all()) {
    page.rubriques = page.rubriques.filter((section) => section !== id);
    if (page.contributeRubrique === id)
      Object.assign(page, { contributeRubrique: null, contributeUseDefaultRubrique: 1 });
  }
  for (const section of table('rubriques').all())
    section.seeAlso = section.seeAlso?.filter((other) => other !== id);
  for (const { search } of table('analyze').all()) if (search.rubrique === id) search.rubrique = '';
}
