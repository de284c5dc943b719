/**
 * Holds the help on the query language as plain data, one page for each language, which
 * SearchHelpView looks up by the user's language code and lays out. English is a required key,
 * because it steps in for a language without a page; the index signature makes a lookup by another
 * code admit undefined, so the caller has to handle that. A further language takes one more key
 * and no change to the view. Both pages list their notations and sections in the same order, which
 * makes them easy to compare. Prefixes such as title: and head: are also written by
 * scopeValuesMasks, so a changed notation concerns both places.
 */
interface HelpPage {
  /** Names the query language. */
  name: string;
  /**
   * A single paragraph ahead of the notations. The heading above it is the fixed word Description
   * in the view's template, which reads the same in English and French; a page in another language
   * would still get that word.
   */
  description: string;
  /** An example of each notation, and what it finds. */
  notations: readonly [example: string, text: string][];
  /**
   * Labels the button that unfolds the advanced part and isn't a heading within it. It stays in
   * sight while that part is folded, so it has to make sense without the sections below.
   */
  advancedTitle: string;
  /**
   * The first string of a section becomes its heading and each one after it a paragraph of its
   * own. 'Sample queries' has three strings and so gives one heading and two paragraphs, while
   * 'Weights' has two and gives one of each. The type also admits a title alone, which would leave
   * a heading with nothing under it. The view maps over the list as it stands, so the order here
   * is the order on the page.
   */
  advanced: readonly [title: string, ...paragraphs: string[]][];
}

/** They come from here and not from the texts of the page, whose language may be another one than the user's. */
export const helpPages: { en: HelpPage; [language: string]: HelpPage | undefined } = {
  en: {
    name: 'Tessmark, the query language of the platform',
    description: 'Write the words that you look for; these notations make the search more precise.',
    notations: [
      ['"electric car"', 'The exact phrase.'],
      [
        '[battery|!Car makers]',
        'Keeps only results with one of these terms, in any case, stop words included; lists can be named.',
      ],
      ['[NOT battery|hydrogen]', 'Keeps only results without any of these terms.'],
      ['solar AND wind', 'Both terms.'],
      ['solar OR wind', 'One of the terms, or both.'],
      ['solar NOT wind', 'The first term without the second.'],
      ['(solar OR wind) AND storage', 'Parentheses say what belongs together.'],
      ['all:solar', 'Anywhere in the document.'],
      ['title:solar', 'In the title.'],
      ['summary:solar', 'In the summary.'],
      ['head:solar', 'In the first 100 words.'],
      ['#energy', 'Documents with this hashtag.'],
      ['solar?', 'The term and its aliases: synonyms, other spellings, words that sound alike.'],
      ['!Car makers', 'One of the terms of this list of the knowledge base.'],
      ['electr*', 'All words that begin like this.'],
    ],
    advancedTitle: 'Advanced search',
    advanced: [
      [
        'Full-text fields and index',
        'Title, summary and text are indexed word by word, without regard to case and accents. Frequent words without a meaning of their own are left out, except within an exact phrase.',
      ],
      [
        'Names of fields',
        'Fields answer to their names in English and in French: “all:” and “tout:”, “title:” and “titre:”, “summary:” and “resume:”.',
      ],
      [
        'Search by position',
        'A field name, a point and a number restrict a term to the first words of that field: “summary.20:solar” looks at the first 20 words of the summary. “head:” stands for the first 100 words of the text.',
      ],
      [
        'Search by proximity',
        'A phrase followed by “~” and a number finds its words near each other: in “"solar panel"~3” they may have been moved by up to 3 words.',
      ],
      [
        'Sample queries',
        '“title:solar AND (storage OR battery?)” finds documents with solar in their title that speak of storage, or of batteries under any name.',
        '“"wind farm" AND [NOT offshore]” finds documents with this phrase that never mention offshore.',
      ],
      [
        'Weights',
        'A single term weighs 100. A phrase weighs 100 times the number of its meaningful words, so that long phrases count more.',
      ],
      [
        'Enrichment',
        '“?” adds the aliases that the knowledge base holds for a term; the term itself keeps the greatest weight.',
      ],
      ['Lists of terms', '“!” before the label of a list stands for all of its terms, joined by OR.'],
      [
        'Errors',
        'A query that can’t be read, such as one with an open parenthesis, is searched as free text.',
      ],
      [
        'Limits',
        'AND within more than one level of parentheses, or OR within more than two, is simplified: the deepest OR branches are left out.',
      ],
    ],
  },
  fr: {
    name: 'Tessmark, le langage de requête de la plateforme',
    description: 'Écrivez les mots que vous cherchez ; ces notations précisent la recherche.',
    notations: [
      ['"voiture électrique"', 'L’expression exacte.'],
      [
        '[batterie|!Constructeurs]',
        'Ne garde que les résultats qui contiennent un de ces termes, quelle que soit la casse, mots vides compris ; on peut nommer des listes.',
      ],
      ['[NOT batterie|hydrogène]', 'Ne garde que les résultats sans aucun de ces termes.'],
      ['solaire AND éolien', 'Les deux termes.'],
      ['solaire OR éolien', 'L’un des termes, ou les deux.'],
      ['solaire NOT éolien', 'Le premier terme sans le second.'],
      ['(solaire OR éolien) AND stockage', 'Les parenthèses disent ce qui va ensemble.'],
      ['tout:solaire', 'Partout dans le document.'],
      ['title:solaire', 'Dans le titre.'],
      ['summary:solaire', 'Dans le résumé.'],
      ['head:solaire', 'Dans les 100 premiers mots.'],
      ['#energie', 'Les documents qui portent ce hashtag.'],
      ['solaire?', 'Le terme et ses alias : synonymes, autres graphies, mots de même prononciation.'],
      ['!Constructeurs', 'Un des termes de cette liste de la base de connaissances.'],
      ['électr*', 'Tous les mots qui commencent ainsi.'],
    ],
    advancedTitle: 'Recherche avancée',
    advanced: [
      [
        'Champs plein texte et index',
        'Le titre, le résumé et le texte sont indexés mot à mot, sans tenir compte de la casse ni des accents. Les mots fréquents sans signification propre sont ignorés, sauf dans une expression exacte.',
      ],
      [
        'Noms des champs',
        'Les champs répondent à leurs noms anglais et français : « all: » et « tout: », « title: » et « titre: », « summary: » et « resume: ».',
      ],
      [
        'Recherche par position',
        'Un nom de champ, un point et un nombre limitent un terme aux premiers mots de ce champ : « summary.20:solaire » regarde les 20 premiers mots du résumé. « head: » désigne les 100 premiers mots du texte.',
      ],
      [
        'Recherche par proximité',
        'Une expression suivie de « ~ » et d’un nombre trouve ses mots proches les uns des autres : dans « "panneau solaire"~3 », ils peuvent être déplacés de 3 mots au plus.',
      ],
      [
        'Exemples de requêtes',
        '« title:solaire AND (stockage OR batterie?) » trouve les documents dont le titre contient solaire et qui parlent de stockage, ou de batteries sous tous leurs noms.',
        '« "parc éolien" AND [NOT maritime] » trouve les documents avec cette expression qui ne mentionnent jamais maritime.',
      ],
      [
        'Poids',
        'Un terme seul pèse 100. Une expression pèse 100 fois le nombre de ses mots significatifs : les longues expressions comptent davantage.',
      ],
      [
        'Enrichissement',
        '« ? » ajoute les alias que la base de connaissances connaît pour un terme ; le terme lui-même garde le plus grand poids.',
      ],
      ['Listes de termes', '« ! » devant le nom d’une liste désigne tous ses termes, reliés par OR.'],
      [
        'Erreurs',
        'Une requête illisible, par exemple avec une parenthèse ouverte, est cherchée comme un texte libre.',
      ],
      [
        'Limites',
        'AND dans plus d’un niveau de parenthèses, ou OR dans plus de deux, est simplifié : les branches OR les plus profondes sont abandonnées.',
      ],
    ],
  },
};
