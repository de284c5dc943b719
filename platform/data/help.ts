/*
 * Turns a nested table of help chapters into the flat list of sections that the platform serves.
 * Each chapter yields an entry of its own, which lists the titles it holds, followed by one entry
 * for each of its sections. The hierarchy survives only in the ids, which are worked out from
 * positions in the table, and a section takes the role of its chapter. Texts are kept in English
 * and French side by side, so one list serves both languages.
 */
import type { Role } from '../core/roles';
import { words, type Words } from '../core/words';

/**
 * One entry of the flat list, either a whole chapter or one of its sections; the number of parts
 * in the id tells which. "2" is the second chapter and "2-1" its first section.
 */
export interface HelpSection {
  /** The numbers of its levels, joined by "-". */
  id: string;
  /**
   * Plain title in both languages, which is also repeated inside the list on the chapter's own
   * page.
   */
  name: Words;
  /** HTML. "__KORVANE_URL__" in it stands for the platform's address. */
  content: Words;
  /** Who may do what it explains. */
  role: Role;
}

/**
 * A tuple with an open end: the title and the role come first, and whatever follows is a section,
 * so a chapter may hold any number of them. The role stands once per chapter because its sections
 * cannot differ in it.
 */
type Chapter = [name: Words, role: Role, ...sections: [name: Words, content: Words][]];

/**
 * The order matters, since the ids are counted from it. A chapter put in at the front would turn
 * "1-2" into "2-2", and links that were kept to the old id would open another section; adding at
 * the end leaves the present ids alone. The five chapters here hold eleven sections, which makes
 * sixteen entries in all.
 */
const CHAPTERS: Chapter[] = [
  [
    words('First steps', 'Premiers pas'),
    'reader',
    [
      words('Signing in and out', 'Se connecter et se déconnecter'),
      words(
        '<p>Open <a href="__KORVANE_URL__">the platform</a> and give your name and password. To leave, open the menu under your picture and choose <b>Sign out</b>.</p>',
        '<p>Ouvrez <a href="__KORVANE_URL__">la plateforme</a>, puis donnez votre identifiant et votre mot de passe. Pour partir, ouvrez le menu sous votre photo et choisissez <b>Se déconnecter</b>.</p>',
      ),
    ],
    [
      words('Finding your way', 'Se repérer'),
      words(
        '<p>The home page shows the sections of the portal. A section holds groups, and a group holds topics. The line above the page tells where you are; click on any part of it to go back there.</p>',
        '<p>La page d’accueil montre les rubriques du portail. Une rubrique contient des groupes, et un groupe des sujets. La ligne en haut de la page dit où vous êtes ; cliquez sur l’une de ses parties pour y revenir.</p>',
      ),
    ],
    [
      words('Your profile', 'Votre profil'),
      words(
        '<p>Your name, picture and language are under <b>My profile</b>. The page loads again when you change the language.</p>',
        '<p>Votre nom, votre photo et votre langue se trouvent sous <b>Mon profil</b>. La page se recharge quand vous changez de langue.</p>',
      ),
    ],
  ],
  [
    words('Topics', 'Sujets'),
    'reader',
    [
      words('Following a topic', 'Suivre un sujet'),
      words(
        '<p>Press <b>Follow</b> on a topic. What you follow stands under <b>Followed topics</b>, and you are told about what is new.</p>',
        '<p>Cliquez sur <b>Suivre</b> pour suivre un sujet. Ce que vous suivez se trouve sous <b>Sujets suivis</b>, et vous êtes prévenu des nouveautés.</p>',
      ),
    ],
    [
      words('Exporting a page', 'Exporter une page'),
      words(
        '<p>The menu of a topic saves it as a PDF or Word file. The file shows what you see, with its charts.</p>',
        '<p>Le menu d’un sujet l’enregistre en PDF ou en Word. Le fichier montre ce que vous voyez, graphiques compris.</p>',
      ),
    ],
  ],
  [
    words('Search', 'Recherche'),
    'reader',
    [
      words('Writing a query', 'Écrire une requête'),
      words(
        '<p>All words must be there: <code>hydrogen valley</code>. Use <code>OR</code> between alternatives, <code>NOT</code> before what you don’t want, and quotes around a fixed expression: <code>"carbon border tax"</code>.</p>',
        '<p>Tous les mots doivent être présents : <code>vallée hydrogène</code>. Mettez <code>OR</code> entre deux possibilités, <code>NOT</code> devant ce que vous ne voulez pas, et des guillemets autour d’une expression : <code>"taxe carbone"</code>.</p>',
      ),
    ],
    [
      words('Narrowing the results', 'Affiner les résultats'),
      words(
        '<p>The filters beside the results show how many documents each value leaves. Several values of one filter widen the search, several filters narrow it.</p>',
        '<p>Les filtres à côté des résultats indiquent combien de documents chaque valeur laisse. Plusieurs valeurs d’un filtre élargissent la recherche, plusieurs filtres la resserrent.</p>',
      ),
    ],
    [
      words('Keeping a search', 'Garder une recherche'),
      words(
        '<p>Save a search to run it again with one click. Switch its alert on to hear about new documents as they come.</p>',
        '<p>Enregistrez une recherche pour la relancer d’un clic. Activez son alerte pour connaître les nouveaux documents dès leur arrivée.</p>',
      ),
    ],
  ],
  [
    words('Newsletters', 'Newsletters'),
    'reader',
    [
      words('Subscribing', 'S’abonner'),
      words(
        '<p>Open a newsletter and click on <b>Subscribe</b>. It comes to the address of your profile.</p>',
        '<p>Ouvrez une newsletter et cliquez sur <b>S’abonner</b>. Elle arrive à l’adresse de votre profil.</p>',
      ),
    ],
  ],
  [
    words('Adding documents', 'Ajouter des documents'),
    'editor',
    [
      words('A page of the web', 'Une page du web'),
      words(
        '<p>Paste its address under <b>Contribute</b>. Title, text and picture are read from the page; correct them before you save.</p>',
        '<p>Collez son adresse sous <b>Contribuer</b>. Le titre, le texte et l’image sont lus dans la page ; corrigez-les avant d’enregistrer.</p>',
      ),
    ],
    [
      words('A file', 'Un fichier'),
      words(
        '<p>Drop a file on the page. Its text can be found like that of any other document.</p>',
        '<p>Déposez un fichier sur la page. Son texte se retrouve comme celui de tout autre document.</p>',
      ),
    ],
  ],
];

/** Chapters and their sections; a chapter's own page lists what it holds. */
export const helpSections = (): HelpSection[] =>
  CHAPTERS.flatMap(([name, role, ...sections], chapter) => {
    // Builds the items for one language at a time, because the two versions of a chapter's page
    // are separate HTML strings. Only the titles are taken; the contents stay with the sections'
    // own entries.
    const list = (language: 'en' | 'fr') => sections.map(([title]) => `<li>${title[language]}</li>`).join('');
    // The chapter goes before its sections, so the flat list reads in the order of the table. Both
    // counters start at 0 and are raised by one: the chapter at index 2 with the section at index
    // 0 becomes "3-1". The entries are new on each call, but their names and the contents of
    // sections are the very objects of CHAPTERS, so changing one in place would show in later
    // calls.
    return [
      {
        id: `${chapter + 1}`,
        name,
        role,
        content: words(`<ul>${list('en')}</ul>`, `<ul>${list('fr')}</ul>`),
      },
      ...sections.map(([title, content], index) => ({
        id: `${chapter + 1}-${index + 1}`,
        name: title,
        content,
        role,
      })),
    ];
  });
