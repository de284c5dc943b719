/*
 * Holds the editor's words as pairs, English first and French second, on top of the shared ones.
 * The window passes the table to inLanguage with its language and reads the result by key.
 */
import { COMMON_TEXTS } from '../common/texts';

/**
 * Some keys are looked up through values: the names of the tabs, the types of source and the
 * problems that tell can show. Renaming one of them means changing those too. The shared texts
 * come first, so an entry here with the same key would replace theirs.
 */
export const TEXTS = {
  ...COMMON_TEXTS,
  title: ['Describe this source', 'Décrire cette source'],
  reduce: ['Reduce or restore', 'Réduire ou restaurer'],
  zones: ['Areas', 'Zones'],
  source: ['Source', 'Source'],
  scripts: ['Scripts', 'Scripts'],
  point: [
    'Click a part of the page, then say what it is.',
    'Cliquez sur une partie de la page, puis dites ce qu’elle est.',
  ],
  narrow: [
    'Keep marked what all pages of the site have in common.',
    'Ne gardez marqué que ce qui est commun à toutes les pages du site.',
  ],
  area: ['This is', 'Il s’agit de'],
  add: ['Add', 'Ajouter'],
  remove: ['Remove', 'Retirer'],
  findsNothing: ['Finds nothing in this page', 'Ne trouve rien dans cette page'],
  findsNoText: ['Finds an element without text', 'Trouve un élément sans texte'],
  type: ['Type of source', 'Type de source'],
  type_article: ['Articles', 'Articles'],
  type_s2_blog: ['Blog', 'Blog'],
  type_s2_forum: ['Forum', 'Forum'],
  comments: [
    'Describe the comments too. Where a link doesn’t lead to further ones, write a script that finds them.',
    'Décrivez aussi les commentaires. Si aucun lien ne mène aux suivants, écrivez un script qui les trouve.',
  ],
  script: [
    'Script that finds the links to further comments',
    'Script qui trouve les liens vers les commentaires suivants',
  ],
  useKnown: ['Use the platform’s descriptor:', 'Utiliser le descripteur de la plateforme :'],
  unreadable: ['The platform’s descriptor can’t be read.', 'Le descripteur de la plateforme est illisible.'],
  address: ['Address to try', 'Adresse à essayer'],
  verbose: ['With details', 'En détail'],
  popUp: ['In a new window', 'Dans une nouvelle fenêtre'],
  tryIt: ['Try', 'Essayer'],
  topo: ['Show the descriptor', 'Voir le descripteur'],
} as const;

/**
 * The table after a language has been chosen: the same keys, with one string instead of a pair.
 */
export type Texts = Record<keyof typeof TEXTS, string>;
