/*
 * Lists the screens of the product as data: who looks at them, at which address, on which devices,
 * which steps lead there and what shows when they are ready. `screens.spec.ts` turns each entry
 * into one test per device: it signs in, goes to the address, runs `open` if there is one, then
 * waits for `shows`. The small builders at the top make the address and the steps for groups of
 * screens that are reached in the same way, and are spread into their entries. Labels go through
 * `said`, because the same steps run on English and on French pages.
 */
import type { Page } from './fixtures';
import { said } from './said';

/**
 * An entry without `as` is seen by the editor, and one without `on` runs on the desk and the
 * phone. The desk is in English unless it is the only device named; tablets and phones are in
 * French. So an entry with `on: ['desk']` runs in French, and its labels must be found in that
 * language.
 */
export interface Screen {
  /**
   * Becomes the title of the test, so two entries for the same device may not share a name:
   * Playwright refuses duplicate titles within a group.
   */
  name: string;
  /** From the root of the platform. */
  address: string;
  /** The editor, unless another one is named. */
  as?: 'reader' | 'editor' | 'admin';
  /** A selector that shows once the screen has its content. */
  shows: string;
  /** A field in which people write something that they then save. */
  writesIn?: string;
  /** Leads from the address to a screen that has none of its own, such as a dialog. */
  open?: (page: Page) => Promise<void>;
  /** It lies over its page until somebody closes it, or does so on a phone. */
  isOver?: boolean | 'phone';
  /** Screens for analysts are made for tablets and wider; some others exist on phones alone. */
  on?: ('desk' | 'tablet' | 'phone')[];
}

/** What shows in the editor of a new newsletter once these buttons are pressed. */
const inNewsletterEditor = (...buttons: string[]): Pick<Screen, 'address' | 'open'> => ({
  address: '/m/#edit/newsletters',
  // The buttons are pressed in the order given, and each click waits for its button to appear. A
  // later name may therefore belong to something that an earlier one opens: “Manage the templates”
  // is only looked for after “Template” has been pressed.
  async open(page) {
    for (const name of buttons) await page.getByRole('button', { name: said(name) }).click();
  },
});

/** What an action of a document opens, from its bar or, where that has no room, from its menu. */
const onDocument = (action: string): Pick<Screen, 'address' | 'open'> => ({
  address: '/m/#capitalized-documents/1471',
  async open(page) {
    // These are all the buttons of the bar, whatever they are called. The first one tells that the
    // bar is there, and the last one is taken for its menu, so a button added after the menu would
    // break the second way below.
    const buttons = page.locator('.document-toolbar').getByRole('button');
    // `count()` answers at once and doesn't wait. Without this line a bar that is still loading
    // would give 0, and the action would be looked for in the menu although it has a button of its
    // own.
    await buttons.first().waitFor();
    const button = page.locator('.document-toolbar').getByRole('button', { name: said(action) });
    // A bar with room has the action as a button, and that one click is all. On a narrow screen
    // the count is 0, and the steps below go through the menu.
    if ((await button.count()) > 0) return button.click();
    await buttons.last().click();
    await page.getByRole('menuitem', { name: said(action) }).click();
  },
});

/** One of the ways to recommend a document. */
const recommending = (way: string): Pick<Screen, 'address' | 'open'> => {
  // Takes the address and the first step from the action “Recommend”, so a change to how actions
  // are reached holds for both ways of recommending as well.
  const { address, open } = onDocument('Recommend');
  return {
    address,
    async open(page) {
      // `open` is optional in `Screen`, and so in what `onDocument` returns by its type. It is
      // always given there, hence the exclamation mark.
      await open!(page);
      await page.getByRole('menuitem', { name: said(way) }).click();
    },
  };
};

/**
 * Four screens below start from this address. `rules.spec.ts` has a constant of its own with the
 * same value, so a new address has to be entered in both.
 */
const RULES = '/index.php?mod=diff&section=filter';

/** As the collection's menu does it, from the page of the rules. */
export async function openAutoHashtags(page: Page): Promise<void> {
  // The menu comes up under the pointer, not by a click, so the tab is hovered before the entry is
  // looked for. `rules.spec.ts` calls this function too, after it has opened the page of the
  // rules.
  await page.getByRole('tab', { name: said('Collection') }).hover();
  await page.getByRole('menuitem', { name: said('Automatic hashtags') }).click();
}

/** The list of documents to validate, once its tree has counts, and what one of its buttons opens. */
const onDesk = (...button: [string, string] | []): Pick<Screen, 'address' | 'open'> => ({
  address: '/index.php?mod=diff',
  // Takes no button or a pair of names, English and then French. With none it only waits for the
  // tree, which is all that the plain screen of the desk needs.
  async open(page) {
    // The counts come after the tree itself. Waiting for the first of them keeps the click below
    // from landing on a page that is still filling up.
    await page.locator('.tree-selector .tree-count').first().waitFor();
    // For “Status and type” the pair becomes `said('Status and type', 'Statut et type')`, which
    // finds the button in both languages even if the translations don't have it. The search stays
    // inside the desk and takes the first match.
    if (button.length)
      await page
        .locator('.desk')
        .getByRole('button', { name: said(...button) })
        .first()
        .click();
  },
});

/**
 * Shared by the document of the feed and its editor, which have to show the same text.
 */
const FEED_DOCUMENT = '/m/?qlt#group/4/list/35/unprocessed/cdoc/1424';

/** The phone app itself, without the frame that gives it a phone's size. */
async function leaveCase(page: Page): Promise<void> {
  // The name is resolved against the address the page has by now, after any redirect. From
  // `/phone/` it leads to `/phone/index.html`, but from `/phone` without the final slash it would
  // lead to `/index.html`. So this must run after the page has been opened, not before.
  await page.goto(new URL('index.html', page.url()).href);
}

/** Every screen of the product. Each is opened on a desk and as a touch phone by `screens.spec.ts`. */
export const screens: Screen[] = [
  // The portal
  { name: 'home', address: '/m/', shows: '.explorer-card' },
  {
    name: 'home of an administrator',
    address: '/m/',
    as: 'admin',
    shows: '.card-list-viewer--actions button',
  },
  { name: 'group', address: '/m/#groups/1', shows: '.dashboard-card' },
  { name: 'my topics', address: '/m/#mytopics', shows: '.dashboard-card' },
  { name: 'followed topics', address: '/m/#followed-topics', shows: '.dashboard-card' },
  {
    name: 'followed newsletters',
    address: '/m/#followed-newsletters',
    as: 'reader',
    shows: '.explorer-card',
  },
  { name: 'issues of a newsletter', address: '/m/#newsletters/1', shows: '.doclist-item' },
  { name: 'my baskets', address: '/m/#mybaskets', shows: '.doclist-item' },
  { name: 'inbox', address: '/m/#inbox', shows: '.doclist-item' },
  { name: 'company', address: '/m/#companies/41', shows: '.company-panel__news' },
  {
    name: 'company form',
    writesIn: '.company-edit input',
    address: '/m/#edit/companies/41',
    shows: '.company-edit input',
  },
  {
    name: 'notifications',
    isOver: true,
    address: '/m/',
    // Notifications have no address of their own: they are opened from the bar of the home page,
    // and `shows` then waits for a first one in the list.
    open: (page) => page.locator('.notifications-button button').click(),
    shows: '.notification-item',
  },
  {
    name: 'profile',
    isOver: true,
    writesIn: '.preferences-page input',
    address: '/m/',
    // Two steps, since the link to the profile sits in the menu behind the name of the user. The
    // fields that `shows` waits for exist only after both.
    async open(page) {
      await page.locator('.navbar-menu-username button').click();
      await page.locator('.edit-profile').click();
    },
    shows: '.preferences-page input',
  },
  {
    name: 'side menu',
    isOver: true,
    address: '/m/',
    on: ['phone'],
    // On a phone this button brings up the side menu. Being meant for one device, the entry is
    // also run in French.
    open: (page) => page.locator('.explorer-navbar__back button').click(),
    shows: '.portal-menu .sidebar-item',
  },

  {
    name: 'portal being configured',
    address: '/m/#dashboards/3',
    as: 'admin',
    on: ['desk', 'tablet'],
    // The portal has to be switched to its configuration first. The counts in the sidebar, which
    // `shows` asks for, tell that this has happened.
    open: (page) => page.getByRole('button', { name: said('Configure the portal') }).click(),
    shows: '.explorer-sidebar__count',
  },

  // Topics and entities
  { name: 'topic', address: '/m/#dashboards/3', shows: '.widget .freetext-widget' },
  { name: 'topic with a meta widget', address: '/m/#dashboards/5', shows: '.meta-widget .doclist-item' },
  {
    name: 'topic with a map of countries',
    address: '/m/#dashboards/3',
    as: 'admin',
    on: ['desk'],
    shows: '#dashboard-sortable-col-0 > .widget:first-child canvas',
    // Puts a new widget on the topic and follows it until its map is drawn. `shows` looks in the
    // first widget of the first column, so the new one must be placed on top; a canvas elsewhere
    // on the page doesn't count.
    async open(page) {
      // The buttons of this group are told apart by position alone: the last one leads to the
      // widgets.
      await page.locator('.dashboard-viewer__actions button').last().click();
      await page.getByText(said('Add a widget')).click();
      await page.getByRole('button', { name: said('Analyses') }).click();
      // The definition is found by its title, then the button inside it is pressed. The French
      // title is passed along, because this entry runs on one device and therefore in French, and
      // `said` would otherwise depend on a translation in our own texts.
      await page
        .locator('.widget-definition', {
          hasText: said('Turnover by country', 'Chiffre d’affaires par pays'),
        })
        .getByRole('button')
        .click();
    },
  },
  {
    name: 'topic wizard',
    writesIn: '.topic-wizard input',
    address: '/m/#edit/dashboards',
    shows: '.topic-wizard input',
  },
  { name: 'battlecards', address: '/m/#battlecards/3', shows: '.battlecard .freetext-widget' },
  { name: 'entity', address: '/m/#entities/41', shows: '.entity-home' },
  {
    name: 'entity relations',
    address: '/m/#entities/41',
    shows: '.entity-graph__controls',
    // The relations are part of the overview but may lie below the visible part of the page, so
    // the widget is scrolled into view before its controls are awaited.
    open: async (page) => {
      await page.getByRole('tab', { name: said('Overview') }).click();
      await page.locator('.relationships-widget').scrollIntoViewIfNeeded();
    },
  },
  {
    name: 'entity score',
    isOver: true,
    address: '/m/#entities/41',
    shows: '.score-card',
    // The score opens from the sign of completeness on the page of the entity, so the entry starts
    // from the same address as the entity itself.
    open: (page) => page.locator('.entity-completeness').click(),
  },
  {
    name: 'entity comments',
    writesIn: '.comment-write__text',
    address: '/m/#entities/41',
    as: 'reader',
    shows: '.comments__write > *',
    // `said` allows a count after the label: “Comments (3)” is found as well as “Comments”,
    // whereas a further word would rule the button out.
    open: (page) => page.getByRole('button', { name: said('Comments') }).click(),
  },
  ...Object.entries({
    Page: '.page-card',
    Relation: '.entity-add-relation',
    Hashtag: '.entity-wizard form',
  }).map(([name, shows]): Screen => ({
    name: `entity: add ${name}`,
    isOver: name === 'Page',
    address: '/m/#entities/41',
    shows,
    on: ['desk'],
    // Made three times from the pairs above, where the key is both the button and the end of the
    // title, and the value is what must show. `Hashtag` gives “entity: add Hashtag”, presses
    // “Add”, then “Hashtag”, and waits for `.entity-wizard form`.
    open: async (page) => {
      // `said` refuses a label that goes on with another word, so “Add” doesn't take a button such
      // as “Add a field” by mistake.
      await page.getByRole('button', { name: said('Add') }).click();
      await page.getByRole('button', { name: said(name) }).click();
    },
  })),
  {
    name: 'entity: spreadsheet',
    isOver: true,
    writesIn: '[name="item_name"]',
    address: '/m/#entities/41',
    shows: '.tabulator-cell',
    on: ['desk'],
    // The table is first added as an empty widget, and only the button in that widget opens the
    // spreadsheet. It is expected to be the one button there: Playwright fails a click that fits
    // several.
    open: async (page) => {
      await page.getByRole('button', { name: said('Add') }).click();
      await page.getByRole('button', { name: said('Table') }).click();
      await page.locator('.empty-widget').getByRole('button').click();
    },
  },
  {
    name: 'entity on paper',
    address: '/m/#entities/41/pdf-export',
    shows: '.entity-print__heading',
    on: ['desk'],
  },
  { name: 'followed entities', address: '/m/#myentities', shows: '.entities-list-viewer .entities-list > *' },

  // Documents
  {
    name: 'document',
    writesIn: '.comment-write__text',
    address: '/m/#capitalized-documents/1471',
    shows: '.article-comments .comment-write',
  },
  {
    name: 'document with a video',
    address: '/m/#capitalized-documents/1426',
    as: 'reader',
    shows: '.media-card',
  },
  {
    name: 'document: video',
    isOver: true,
    address: '/m/#capitalized-documents/1426',
    // The card is chosen by a word of its own text, not by its place. That word belongs to the
    // document and not to the interface, so it isn't passed through `said`.
    open: (page) => page.locator('.media-card', { hasText: 'interview' }).click(),
    shows: '.video-viewer-dialog video',
  },
  { name: 'document: files', ...onDocument('Files'), shows: '.attachment-line' },
  { name: 'document: terms', ...onDocument('Highlight words'), shows: '.js-document-highlighter-panel > *' },
  { name: 'document: syntheses', ...onDocument('Syntheses'), shows: '.synthesis-view' },
  {
    name: 'document: edit',
    writesIn: '.dialog textarea',
    isOver: true,
    ...onDocument('Edit'),
    shows: '.dialog textarea',
  },
  {
    name: 'document: recommend by e-mail',
    writesIn: '.dialog [name=subject]',
    isOver: true,
    ...recommending('By e-mail from the platform'),
    shows: '.dialog [name=subject]',
  },
  {
    name: 'document: recommend into inboxes',
    isOver: true,
    ...recommending('Into colleagues’ inboxes'),
    shows: '.inbox-recommendation-dialog',
  },
  {
    name: 'document: activity',
    isOver: true,
    ...onDocument('Activity'),
    shows: '.activity__line, .activity__empty',
  },
  {
    name: 'document: duplicates',
    isOver: true,
    address: '/m/#capitalized-documents/155',
    // This document is one that has duplicates; its summary is the way into their list.
    open: (page) => page.locator('.duplicate-summary').click(),
    shows: '.duplicate-toggle',
  },
  {
    name: 'document: where its picture appears',
    address: '/m/#capitalized-documents/320',
    // The picture is on the English tab of the document, so that tab comes first. The address is
    // of a different document from the other entries, and replacing it means finding one that has
    // both the tab and the picture.
    async open(page) {
      await page.getByRole('tab', { name: said('English') }).click();
      // The pointer is put over the picture before its button is looked for, as its actions go
      // with the picture.
      await page.locator('.picture-with-actions').hover();
      await page.getByRole('button', { name: said('More about this picture') }).click();
      await page.getByText(said('Where else does it appear?')).click();
    },
    shows: '.image-search__result',
    on: ['phone'],
  },

  // Search
  { name: 'search', address: '/m/#search?filters[query]=solar', shows: '.doclist-item' },
  { name: 'search without words', address: '/m/#search', shows: '.doclist-item' },
  {
    name: 'search filters',
    isOver: 'phone',
    address: '/m/#search?filters[query]=solar&filters[language]=en',
    shows: '.filter-bank .q-field',
    // The results are awaited first, so that the filters are opened on a search that has finished
    // loading.
    open: async (page) => {
      await page.locator('.doclist-item').first().waitFor();
      await page.getByRole('button', { name: said('Filters') }).click();
      // The filters come either as a sheet or as a panel, and this waits for whichever it is. It
      // also makes the `count()` in the next step dependable, since that one doesn't wait.
      await page.locator('.filters-sheet, .filters-panel').waitFor();
      // The panel needs one more click before all of its filters show. With the sheet the count is
      // 0 and nothing more is pressed, so both ways end at the fields that `shows` names.
      if (await page.locator('.filters-panel').count()) await page.getByText(said('All filters')).click();
    },
  },
  {
    name: 'saved searches',
    isOver: 'phone',
    address: '/m/#search?filters[query]=solar',
    shows: '.user-request',
    // The list belongs to the page of the search, so the entry starts from a search with a word in
    // it and opens the list from there.
    open: (page) => page.getByRole('button', { name: said('My searches') }).click(),
  },
  {
    name: 'search analyses',
    address: '/m/#search?filters[query]=solar&page=analyze',
    shows: '.analytics-view td button',
  },
  { name: 'search for entities', address: '/m/#search?filters[type]=Entity', shows: '.entity-item' },
  { name: 'search for topics', address: '/m/#search?filters[type]=Dashboard', shows: '.result-item' },
  { name: 'search for companies', address: '/m/#search?filters[type]=Company', shows: '.result-item' },
  { name: 'search for newsletters', address: '/m/#search?filters[type]=Newsletter', shows: '.result-item' },
  { name: 'my contributions', address: '/m/#mycontributions', shows: '.doclist-item' },
  { name: 'media search', address: '/m/?orb', shows: '.doclist-item' },

  // Newsletters
  {
    name: 'newsletter editor: general',
    writesIn: '[name="name"]',
    address: '/m/#edit/newsletters',
    shows: '.newsletter-editor iframe',
  },
  { name: 'newsletter editor: layout', ...inNewsletterEditor('Layout'), shows: '.newsletter-layouts' },
  { name: 'newsletter editor: theme', ...inNewsletterEditor('Colours and fonts'), shows: '.font-item' },
  { name: 'newsletter editor: display', ...inNewsletterEditor('Display'), shows: '.newsletter-content-form' },
  {
    name: 'template editor: list',
    ...inNewsletterEditor('Template', 'Manage the templates'),
    shows: '.template-editor .model-selector-item',
    isOver: true,
  },
  {
    name: 'template editor: styles',
    ...inNewsletterEditor('Template', 'Manage the templates', 'New from this one', 'Styles', 'Title'),
    shows: '.template-tools__bar',
  },
  {
    name: 'template editor: source',
    ...inNewsletterEditor('Template', 'Manage the templates', 'New from this one', 'Source'),
    shows: '.cm-content',
  },

  // The newsletter wizard
  {
    name: 'newsletter wizard: general',
    writesIn: '[name="name"]',
    address: '/m/?krv#wizard/0',
    shows: '.wizard-form',
  },
  {
    name: 'newsletter wizard: schedule',
    address: '/m/?krv#wizard/0?startFrom=schedule',
    shows: '.next-send',
  },
  {
    name: 'newsletter wizard: articles',
    address: '/m/?krv#wizard/0?newsletterId=1&startFrom=schedule',
    as: 'admin',
    shows: '.article-card',
  },
  {
    name: 'newsletter wizard: presentation',
    address: '/m/?krv#wizard/0?startFrom=presentation',
    shows: '.design-list tr.selected',
  },
  {
    name: 'newsletter wizard: addresses',
    address: '/m/?krv#wizard/0?startFrom=addresses',
    shows: '.subscribe-link',
  },

  // Contributions
  {
    name: 'contribute: note',
    writesIn: '.jodit-wysiwyg',
    address: '/m/?ctr#note',
    as: 'reader',
    shows: '.field-body :is(textarea, [contenteditable=true])',
  },
  { name: 'contribute: file', address: '/m/?ctr#file', as: 'reader', shows: '.upload__zone' },
  { name: 'contribute: launcher', address: '/m/?ctr', shows: '.contribute-launcher', on: ['phone'] },
  {
    name: 'contribute: preview',
    address: '/m/?ctr#url',
    shows: '.contribute-reading',
    // The page is named without a scheme, the short way people type it. The field must be filled
    // before the preview is asked for, as the preview is made from it.
    async open(page) {
      await page.getByLabel(said('Address of the page')).fill('example.org/tidal-power');
      await page.getByRole('button', { name: said('Preview') }).click();
    },
  },
  {
    name: 'contribute: entity',
    address: '/m/?ctr#entity/tidewell',
    as: 'reader',
    shows: '.entity-wizard .field-category',
    // Looks inside the wizard only, so that the same word elsewhere on the page can't be taken.
    // The fields of a category show after this choice.
    open: (page) => page.locator('.entity-wizard').getByText(said('Product')).click(),
  },
  {
    name: 'contribute: to a topic',
    isOver: true,
    writesIn: '.jodit-wysiwyg',
    address: '/m/#dashboards/3',
    as: 'reader',
    shows: '.field-body :is(textarea, [contenteditable=true])',
    // Opens the form over the topic, so what is contributed starts from there. The other entries
    // for contributions go to addresses of their own.
    open: (page) => page.locator('.contribute-button button').click(),
  },

  // Administration
  {
    name: 'administration of entities',
    address: '/m/#entities-admin',
    as: 'admin',
    shows: '.entity-admin td a',
  },
  {
    name: 'administration of entities in a classic page',
    address: '/index.php?mod=onto',
    as: 'admin',
    shows: '.entity-admin td a',
    on: ['desk', 'tablet'],
  },
  ...[['Relations', 'Add a type of relation'] as const, ['Custom fields', 'Add a field'] as const].map(
    ([tab, command]): Screen => ({
      name: `administration of entities: ${command}`,
      isOver: true,
      writesIn: '.entity-admin-dialog input[type="text"], .entity-admin-dialog .form-control',
      address: '/m/#entities-admin',
      as: 'admin',
      // Made twice: “Relations” leads to “Add a type of relation”, and “Custom fields” to “Add a
      // field”. Both commands open the same kind of dialog, which is why one `shows` serves them
      // both. The command is also the end of the title and keeps the two apart.
      async open(page) {
        await page.getByRole('tab', { name: said(tab) }).click();
        await page.getByRole('button', { name: said(command) }).click();
      },
      shows: '.entity-admin-dialog .entity-type-select',
    }),
  ),

  // Classic pages
  {
    name: 'classic use of my space',
    address: '/index.php?mod=stats&section=activity',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#datatable_StatsMySpace td.align-right',
  },
  {
    name: 'classic collected documents',
    address: '/index.php?mod=stats&section=collected',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.pagination .current',
  },
  {
    name: 'classic charts',
    address: '/index.php?mod=stats&section=charts',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#sector_chart canvas',
  },
  {
    name: 'classic clouds and graphs',
    address: '/index.php?mod=stats&section=subjects',
    as: 'admin',
    on: ['desk'],
    shows: '#concepts_graphic canvas',
  },
  {
    name: 'classic calendar',
    address: '/index.php?mod=stats&section=collected',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.qivCalendar .q-date',
    // The calendar appears only when its field is pressed. Apart from this step the entry matches
    // “classic collected documents”, which shows the same page with the calendar closed.
    open: (page) => page.locator('#from_opener').click(),
  },
  {
    name: 'classic import of people',
    address: '/index.php?mod=users&section=users',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.dropzone',
    // The second name is the French one. `said` knows the translations in our own files; for a
    // label that isn't among them it would look for the English text alone, and the tablet, which
    // runs in French, would never find it.
    open: (page) =>
      page.getByRole('button', { name: said('Import people', 'Importer des personnes') }).click(),
  },
  {
    name: 'classic my space',
    address: '/index.php?mod=space',
    on: ['desk', 'tablet'],
    shows: '.dashboard-card',
  },
  { name: 'classic search', address: '/index.php?mod=srch', on: ['desk', 'tablet'], shows: '.classic-table' },
  {
    name: 'classic bouquets',
    address: '/index.php?mod=bouquets',
    on: ['desk', 'tablet'],
    shows: '.classic-table',
  },
  { name: 'classic feeds', address: '/index.php?mod=share', on: ['desk', 'tablet'], shows: '.classic-table' },
  {
    name: 'classic boxes',
    address: '/index.php?mod=share&my=7',
    on: ['desk', 'tablet'],
    shows: '.space-chart canvas',
  },
  {
    name: 'classic consultation',
    address: '/index.php?mod=conso',
    as: 'reader',
    on: ['desk', 'tablet'],
    shows: '.notification',
  },
  {
    name: 'classic consultation groups',
    address: '/index.php?mod=conso&section=group',
    on: ['desk'],
    shows: '.conso-group',
  },
  {
    name: 'classic consultation knowledge form',
    isOver: true,
    writesIn: '#kmdocuploader_dialog_doc_title',
    address: '/index.php?mod=conso&section=view&id=18',
    as: 'admin',
    on: ['desk'],
    shows: '.kmdocuploader_dialog_form',
    // The whole label is needed: `said('Edit')` wouldn't match it, since another word follows.
    open: (page) => page.getByRole('button', { name: said('Edit the document') }).click(),
  },
  {
    name: 'classic consultation widgets in the portal',
    isOver: true,
    address: '/m/#dashboards/11',
    as: 'reader',
    shows: '.qivOverview_comment.list',
    // Each comment may have its own reply button, and Playwright refuses to click when several
    // fit, hence the first.
    open: (page) =>
      page
        .getByRole('button', { name: said('Reply') })
        .first()
        .click(),
  },
  {
    name: 'classic filing of documents in a widget',
    address: '/index.php?mod=share&my=14',
    on: ['desk'],
    shows: '.work_view .qiv-tree__cell',
    // The tree of sections that `shows` waits for belongs to the filing, not to the list the
    // widget starts with.
    open: (page) => page.getByRole('button', { name: said('Filing') }).click(),
  },
  {
    name: 'classic form of a widget in the portal',
    isOver: true,
    address: '/m/#dashboards/7',
    on: ['desk'],
    shows: '#edit_form',
    // The widget is recognised by the list it contains, as several widgets on the page have such a
    // menu. “Configure” is looked for after the menu has been opened.
    open: async (page) => {
      await page.locator('.widget:has(.space-list) .js-more button').click();
      await page.getByRole('menuitem', { name: said('Configure') }).click();
    },
  },
  {
    name: 'classic users',
    address: '/index.php?mod=users',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.classic-table',
  },
  {
    name: 'classic most read',
    address: '/index.php?mod=stats&section=documents',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.rubrique-chip',
  },
  {
    name: 'classic page with a document of the portal',
    address: '/index.php?mod=stats&section=documents',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.state-view .article-content p',
    // The link shows the document inside the classic page, in `.state-view`. The next entry opens
    // a document from the same address in a dialog over the page, so the two differ in where the
    // article is expected.
    open: (page) => page.locator('.classic-table a').first().click(),
  },
  {
    name: 'classic page below a document',
    isOver: true,
    address: '/index.php?mod=stats&section=documents',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.document-viewer-dialog .article-content p',
    // One such button may stand beside each document; the first is enough. The French label is
    // passed along for the tablet.
    open: (page) =>
      page
        .getByRole('button', { name: said('Full screen', 'Plein écran') })
        .first()
        .click(),
  },
  {
    name: 'classic PDF export',
    isOver: true,
    address: '/index.php?mod=stats&section=documents',
    as: 'admin',
    on: ['desk'],
    shows: '.export-dialog .jodit-wysiwyg',
    // The dialog is opened from the first document, then turned to its header, because the text
    // editor that `shows` asks for is on that tab.
    async open(page) {
      await page
        .getByRole('button', { name: said('Export as PDF', 'Exporter en PDF') })
        .first()
        .click();
      // Must follow the click above: the tab is part of the export dialog.
      await page.getByRole('tab', { name: said('Header') }).click();
    },
  },
  {
    name: 'classic most cited',
    address: '/index.php?mod=stats&section=entities',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.state-view .entity-viewer',
  },
  {
    name: 'classic section tree by its address',
    address: '/m/?krv#treeview',
    on: ['desk'],
    shows: '.tree__row',
  },
  {
    name: 'classic help',
    isOver: true,
    address: '/index.php?mod=stats',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.help-content > *',
    // Here the menu is opened by a click on its tab, and the entry is looked for afterwards. The
    // preferences and the background jobs further down are reached in the same way, so a change to
    // this menu concerns all three.
    open: async (page) => {
      await page.getByRole('tab', { name: said('Tools') }).click();
      await page.getByRole('menuitem', { name: said('Help') }).click();
    },
  },
  {
    name: 'classic task log',
    address: '/index.php?mod=admin&section=stats&sub_section=tasklog',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.task',
  },
  {
    name: 'classic diagnosis',
    address: '/index.php?mod=setup&section=diagnose',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.classic-table',
  },
  {
    name: 'classic preferences',
    isOver: true,
    writesIn: '#edit_form input[type="text"]',
    address: '/index.php?mod=users&section=groups',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#edit_form',
    // The preferences open over whatever page one is on; the address only has to be a page that
    // has the menu.
    open: async (page) => {
      await page.getByRole('tab', { name: said('Tools') }).click();
      await page.getByRole('menuitem', { name: said('Preferences') }).click();
    },
  },
  {
    name: 'classic section plan',
    address: '/index.php?mod=plan',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.bouquet_list',
    // The name has to begin the text, and no further word may follow: “Mobility (12)” would be
    // found, “Mobility services” would not.
    open: (page) => page.getByText(said('Mobility')).click(),
  },
  {
    name: 'classic section plan: name of a section',
    address: '/index.php?mod=plan',
    as: 'admin',
    on: ['desk'],
    shows: '.qiv-tree__editor',
    writesIn: '.qiv-tree__editor input',
    // The name is typed in the tree itself, in a field that appears once a sub-section is added.
    // Every section can have such a button, so the first one is taken.
    open: (page) =>
      page
        .getByRole('button', { name: said('Add a sub-section') })
        .first()
        .click(),
  },
  {
    name: 'classic section picker',
    address: '/index.php?mod=plan',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#tree_rub_select .hierlist',
    // A section is opened first, as the button for choosing others belongs to its details. `shows`
    // is limited to the tree of the picker, since the plan has a tree of its own.
    open: async (page) => {
      await page.getByText(said('Mobility')).click();
      await page.getByRole('button', { name: said('Choose sections') }).click();
    },
  },
  {
    name: 'classic terms of use',
    address: '/index.php?mod=setup&section=config',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#disclaimer .content',
    // Written out by hand, with both languages. Unlike a pattern from `said`, it sets no limit on
    // what follows, so the label may go on with more words.
    open: (page) => page.getByRole('button', { name: /^(Ask everybody|Demander à tous)/ }).click(),
  },
  {
    name: 'classic jobs',
    isOver: true,
    address: '/index.php?mod=stats',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#qJobs table',
    // Takes the same way through “Tools” as the help, and differs only in the last entry. `shows`
    // waits for the table, not just for the window around it.
    open: async (page) => {
      await page.getByRole('tab', { name: said('Tools') }).click();
      await page.getByRole('menuitem', { name: said('Background jobs') }).click();
    },
  },

  // Graphics

  // Maps and knowledge bases
  {
    name: 'knowledge base: lists',
    address: '/index.php?mod=kdbm&section=kdbs&context=list',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '#frmlist .classic-table',
  },
  {
    name: 'knowledge base: a place on the map',
    isOver: true,
    writesIn: '#label',
    address: '/index.php?mod=kdbm&section=gis',
    as: 'admin',
    on: ['desk', 'tablet'],
    // The name of the place comes after the verb. `said('Edit')` would refuse that, because a word
    // follows the label, so the pattern allows anything between the verb and “Athens”.
    open: (page) => page.getByRole('button', { name: /^(Edit|Modifier).*Athens/ }).click(),
    shows: '.gis-map__marker',
  },
  {
    name: 'ontology window',
    address: '/mod/onto/window.php?concept=Aerolune+Nova+2&mode=edit',
    on: ['desk'],
    shows: '.video_input_info b',
  },
  {
    name: 'source of a data pack',
    isOver: true,
    address: '/index.php?mod=data',
    as: 'admin',
    on: ['desk'],
    // Goes one step further than the dialog: the search is started with its fields as they are, so
    // that the list of results is part of what is shown.
    async open(page) {
      await page
        .getByRole('button', { name: said('Add a source') })
        .first()
        .click();
      // Limited to the dialog, because the page below may have a search of its own.
      await page
        .getByRole('dialog')
        .getByRole('button', { name: said('Search') })
        .click();
    },
    shows: '.pack-source__results .mdc-list-item',
  },
  {
    name: 'topic with the map of countries',
    address: '/m/#dashboards/51',
    on: ['desk'],
    shows: '.map__drawing :is(canvas, svg)',
  },

  // The analysis workbench
  {
    name: 'analysis workbench',
    address: '/index.php?mod=nlyz',
    on: ['desk', 'tablet'],
    shows: '.nlyz-graph .graphic :is(canvas, svg:not(.zelk-spinner))',
  },
  {
    name: 'analysis list',
    address: '/index.php?mod=nlyz&section=navigate',
    on: ['desk'],
    shows: '.nlyz_user:not(:empty)',
  },
  {
    name: 'analysis form',
    address: '/index.php?mod=nlyz',
    on: ['desk'],
    // The form has no address, so the entry starts at the workbench and opens it with the button
    // for a new area.
    open: (page) => page.locator('#addAreaButton').click(),
    shows: '#nlyz_query',
  },
  {
    name: 'analysis projection',
    address: '/index.php?mod=nlyz',
    on: ['desk'],
    // A box is ticked before the projection is asked for, so that the dialog has a choice to work
    // on. The page and the dialog both have boxes of this class, which is why `shows` names the
    // dialog as well.
    async open(page) {
      await page.locator('.checkBoxMeta').first().check();
      await page.getByRole('button', { name: said('Project…', 'Projeter…') }).click();
    },
    shows: '#projectionDialog .checkBoxMeta',
  },

  // Lab widgets
  {
    name: 'lab widgets: analysis, opinions, buzzes',
    address: '/index.php?mod=share&my=16',
    on: ['desk', 'tablet'],
    shows: '.buzz-cloud [aria-pressed="true"]',
    // The graph is awaited before the tab is changed. Otherwise the entry would pass without that
    // widget ever having been drawn, as `shows` only asks for the buzzes.
    async open(page) {
      await page.locator('[id^="sourcegraph_"] :is(canvas, svg)').first().waitFor();
      await page.getByRole('tab', { name: said('Buzzes') }).click();
    },
  },
  {
    name: 'lab widgets: posts',
    address: '/m/#dashboards/17',
    as: 'reader',
    shows: '.geotw-list .lab-document',
  },
  {
    name: 'lab widgets: topics and sources',
    address: '/m/#dashboards/24',
    as: 'reader',
    shows: '.lab-topics .lab-document',
  },
  {
    name: 'lab widgets: form of the analysis viewer',
    address: '/m/#dashboards/16',
    on: ['desk'],
    shows: '#crit_n_crit:has(optgroup)',
    writesIn: '[name="_CF_item_name"]',
    // The widget is found by its title, which is data and the same in both languages. Its menu is
    // opened with the keyboard: `press` puts the focus on the button and then sends the key.
    async open(page) {
      await page
        .locator('.widget', { hasText: 'An analysis' })
        .getByRole('button', { name: said('Actions') })
        .press('Enter');
      // Searches only the open menu, so that the same word in another widget isn't taken.
      await page.getByRole('menu').getByText(said('Configure')).click();
    },
  },

  // The validation desk
  { name: 'validation desk', ...onDesk(), shows: '.desk .document-toolbar', on: ['desk', 'tablet'] },
  {
    name: 'validation desk, statuses',
    ...onDesk('Status and type', 'Statut et type'),
    shows: '.desk-menu',
    on: ['desk', 'phone'],
    isOver: 'phone',
  },
  {
    name: 'validation desk, advanced search',
    ...onDesk('More filters', 'Plus de filtres'),
    shows: '#adv_lang',
    on: ['desk'],
  },
  {
    name: 'validation desk, new status',
    ...onDesk('Change the status', 'Changer le statut'),
    shows: '#global',
    on: ['desk'],
  },
  {
    name: 'administration of documents',
    address: '/index.php?mod=diff&section=admin_documents&status=refuse',
    as: 'admin',
    shows: '.classic-table',
    on: ['desk'],
  },

  // The classic document view
  {
    name: 'classic document in its window',
    address: '/mod.php?pid=1499&edit=1',
    shows: '.classic-document:has(.document-toolbar, .term-mark) .comments__write > *',
    on: ['desk', 'tablet'],
  },
  ...Object.entries({ Details: '#comment_1499', Attachments: '.attachment-line', Terms: '.entity-chip' }).map(
    ([tab, shows]): Screen => ({
      name: `classic document, ${tab}`,
      address: '/mod.php?pid=1499&edit=1',
      // Made three times, once for each part of the document: “Attachments” presses that button
      // and waits for `.attachment-line`. All three use the document with number 1499, and the
      // selector for the details contains that number, so the two change together.
      open: (page) => page.getByRole('button', { name: said(tab) }).click(),
      shows,
      on: ['desk'],
    }),
  ),
  {
    name: 'classic document in its editor',
    isOver: true,
    writesIn: '.rich-editor iframe >> internal:control=enter-frame >> body',
    address: '/mod.php?pid=1499&edit=1',
    // Finds the button called just “Edit”, or its translation; a label with more words would not
    // fit. `shows` waits for the save button and the toolbar, which come with the editor.
    open: (page) => page.getByRole('button', { name: said('Edit') }).click(),
    shows: '.rich-editor:has(.saveButtonWrapper) .editor_toolbar_toggle_button',
    on: ['desk'],
  },
  {
    name: 'classic document for a reader, shown by its file',
    address: '/mod.php?mod=diff&section=view&action=a_edit&id_art=1477',
    as: 'reader',
    shows: '.classic-document:has(.document-toolbar) #art_origin_1477',
    on: ['desk'],
  },

  // Newsletters and baskets of the classic page
  {
    name: 'basket by its own address',
    address: '/m/?krv#basket',
    // The baskets are listed by name, and this one must exist for the editor. `said` always keeps
    // the text it was given, so a name without a translation is still found.
    open: (page) => page.getByRole('button', { name: said('Energy briefing') }).click(),
    shows: '.basket-header .js-edit',
    on: ['desk'],
  },
  {
    name: 'classic list of newsletters',
    address: '/index.php?mod=diff&section=newsletters',
    shows: '#newsletter_list .js-newsletter-admin-actions-menu',
    on: ['desk'],
  },
  {
    name: 'classic editor of a newsletter template',
    address: '/index.php?mod=diff&section=newsletters&sub_section=templates',
    // Leads to the same kind of editor as the templates in the newsletter editor, but from the
    // classic list and with a new template.
    open: (page) => page.getByRole('button', { name: said('New template') }).click(),
    shows: '.template-editor .cm-editor',
    on: ['desk'],
  },

  // Consultation

  // Address book and hashtags
  {
    name: 'address book',
    address: '/index.php?mod=addressbook',
    as: 'admin',
    shows: '.address-book .js-edit',
    on: ['desk', 'tablet'],
  },
  {
    name: 'address book: contact',
    isOver: true,
    writesIn: '.address-book-modal-contact input[type="text"]',
    address: '/m/?krv#addressBook',
    shows: '.address-book-modal-contact .form-checkboxes',
    on: ['desk'],
    // The dialog starts with the form for a single contact, so one click is enough here. The
    // import below goes on from the same dialog.
    open: (page) => page.getByRole('button', { name: said('Add contacts') }).click(),
  },
  {
    name: 'address book: import',
    address: '/m/?krv#addressBook',
    shows: '.contact-import__fault',
    on: ['desk'],
    // Goes all the way to a refused line, because the message about it is what this entry shows.
    async open(page) {
      await page.getByRole('button', { name: said('Add contacts') }).click();
      await page.getByRole('button', { name: said('Many at once') }).click();
      // Two contacts, one per line, with the name and the address divided by a comma. The first
      // address is complete and the second has no @, so the check has one line to accept and one
      // to complain about.
      await page
        .getByLabel(said('Or write the contacts'))
        .fill('Ann Lee,ann@example.org\nBo Ek,bo.example.org');
      // Only after this click is there a fault to show; before it the text is merely typed.
      await page.getByRole('button', { name: said('Check') }).click();
    },
  },
  {
    name: 'hashtag administration',
    address: '/index.php?mod=hashtag',
    as: 'admin',
    shows: '.admin-hashtags td.tableCell--numeric',
    on: ['desk', 'tablet'],
  },
  {
    name: 'hashtag administration: merge',
    isOver: true,
    address: '/m/?krv#adminHashtags',
    as: 'admin',
    shows: '.admin-hashtags__merge td',
    on: ['desk'],
    // Two hashtags are ticked before the merge, which needs at least a pair to make sense of.
    async open(page) {
      // The pattern takes only boxes whose name has a space and a # in it, so a box without a
      // hashtag in its name isn't counted. They are ticked one after the other, rows 0 and 1.
      for (const row of [0, 1]) await page.getByRole('checkbox', { name: / #/ }).nth(row).check();
      await page.getByRole('button', { name: said('Merge') }).click();
    },
  },

  // Rules
  { name: 'rules beside their tree', address: RULES, shows: '.ruleItem', on: ['desk', 'tablet'] },
  {
    name: 'editor of a rule',
    writesIn: '[name="name"]',
    address: '/m/?krv#rules',
    // A double click opens the rule for editing. The option with “briefing” in `shows` makes sure
    // that the choices of the action have been loaded, and not just the empty form.
    open: (page) =>
      page.getByRole('button', { name: said('Reliable news of acquisitions is passed on') }).dblclick(),
    shows: '.field-actions select:has-text("briefing")',
    on: ['desk'],
  },
  {
    name: 'logs of the rules',
    address: RULES,
    // Replaces the list by the logs on the same page; a cell in the table means that at least one
    // entry has come.
    open: (page) => page.getByRole('button', { name: said('Logs') }).click(),
    shows: '.rule-logs td',
    on: ['desk'],
  },
  {
    name: 'checker of the rules',
    address: RULES,
    // Looks for documents by a word and takes the first one offered, whichever it is. The rules
    // that `shows` waits for are those inside the checker, not those of the list.
    async open(page) {
      await page.getByRole('button', { name: said('Check a document') }).click();
      await page.locator('.rules-checker input').fill('tender');
      await page.locator('.rules-checker__candidate').first().click();
    },
    shows: '.rules-checker .ruleItem',
    on: ['desk'],
  },
  {
    name: 'automatic hashtags',
    address: RULES,
    as: 'admin',
    open: openAutoHashtags,
    shows: '.autoHashtagsTable .chip',
    on: ['desk'],
  },

  // Sources and their catalogue
  {
    name: 'sources: explorer',
    address: '/index.php?mod=sources',
    on: ['desk', 'tablet'],
    shows: '.source-list__name',
    // The cards are inside a frame, where the selector in `shows` doesn't reach: a page locator
    // stays in its own document. So they are awaited here, and `shows` covers the list around the
    // frame.
    open: (page) => page.frameLocator('.cairnel-menu iframe').locator('.source-card').first().waitFor(),
  },
  {
    name: 'sources: catalogue form',
    address: '/crn/-1/m/?crn#sourceform/web',
    on: ['desk'],
    shows: '#source-form-submit',
  },
  {
    name: 'sources: classic form',
    isOver: true,
    writesIn: '#bm_url',
    address: '/index.php?mod=sources',
    on: ['desk'],
    shows: '#bm_url',
    // The form is the second step of the dialog. The first one is passed with what it proposes, so
    // the form shown is that of the kind of source chosen by default.
    open: async (page) => {
      await page.locator('.source-explorer__add').click();
      await page.getByRole('button', { name: said('Next') }).click();
    },
  },
  {
    name: 'sources: catalogue form in the monitoring',
    address: '/index.php?mod=sources&section=monitoring&selserver=2',
    on: ['desk'],
    shows: '#SourcesStores iframe',
    // Opens the first source and waits for the form inside the frame. `shows` asks only for the
    // frame itself, which is visible before its content has arrived.
    async open(page) {
      await page.locator('.menu_source_name').first().click();
      await page.frameLocator('#SourcesStores iframe').locator('#source-form-submit').waitFor();
    },
  },
  {
    name: 'sources: many at once',
    writesIn: '[name="lines"]',
    address: '/index.php?mod=sources&section=mass_save',
    as: 'admin',
    on: ['desk'],
    shows: '#mass_form',
  },
  {
    name: 'sources: servers',
    address: '/index.php?mod=sources&section=databases',
    as: 'admin',
    on: ['desk'],
    shows: '.classic-table',
  },

  // Monitoring of sources and usage
  {
    name: 'monitoring: sources',
    address: '/index.php?mod=sources&section=monitoring',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.monit_bulleOK',
  },
  {
    name: 'monitoring: summary',
    address: '/index.php?mod=sources&section=monitoring&sub_section=sub_summarymonitoring',
    on: ['desk'],
    shows: '#datatable_top10Queries td.align-right',
  },
  {
    name: 'monitoring: runs',
    address: '/index.php?mod=sources&section=monitoring&sub_section=sub_indexation_time',
    as: 'admin',
    on: ['desk'],
    shows: '.indexation_details .caption:not(:empty)',
  },
  {
    name: 'monitoring: incident',
    address: '/index.php?mod=sources&section=monitoring&sub_section=sub_getincidents',
    on: ['desk'],
    // Takes the first incident that is marked as resolved. Its notes are expected to hold an
    // answer from the support, which an incident that is still open might not have.
    open: (page) => page.locator('.monitoring-row-resolved .menu_source_name').first().click(),
    shows: '.monitoring-notes .monitoring-row-support',
  },
  {
    name: 'monitoring: consumption',
    address: '/index.php?mod=monitoring&section=consumption',
    as: 'admin',
    on: ['desk'],
    shows: '.global-dpu',
  },
  {
    name: 'monitoring: performance',
    address: '/index.php?mod=monitoring&section=performance',
    as: 'admin',
    on: ['desk', 'tablet'],
    shows: '.roi-source__table',
  },

  // Collection

  // The news feed
  { name: 'feed: list', address: '/m/?qlt', shows: '.feed-article', on: ['desk', 'tablet', 'phone'] },
  { name: 'feed: inbox', address: '/m/?qlt#inbox', shows: '.feed-article' },
  {
    name: 'feed: document',
    address: FEED_DOCUMENT,
    shows: '.comment-write',
    writesIn: '.comment-write .js-text',
  },
  {
    name: 'feed: editor',
    isOver: true,
    address: FEED_DOCUMENT,
    // Edits the very document that the entry above shows for reading, from the same address.
    open: (page) => page.getByRole('button', { name: said('Clean the text') }).click(),
    shows: '.content-block',
  },
  {
    name: 'feed: side menu',
    isOver: true,
    address: '/m/?qlt',
    // Unlike the side menu of the portal this one is opened on the desk too, as the entry names no
    // devices.
    open: (page) => page.locator('.btn-toggle-sidebar').click(),
    shows: '.item-parent',
  },

  // The phone app
  { name: 'phone app: key', address: '/phone', open: leaveCase, shows: '.key', on: ['phone'] },
  {
    name: 'phone app: settings of the login mode',
    address: '/phone',
    // The app must have left its frame before the mode is set: loading a page makes a new
    // `window`, and whatever had been set on the old one would be lost.
    async open(page) {
      await leaveCase(page);
      // Runs in the browser, not in the test, so `window` is that of the app. The settings button
      // that is pressed next belongs to the login of this mode.
      await page.evaluate(() => window.simulatedPhone.setLoginMode(true));
      await page.locator('#standard_login .js-settings').click();
    },
    shows: '#api_key',
    on: ['phone'],
  },

  // Collection
  {
    name: 'collection: subjects',
    address: '/index.php?mod=coll',
    shows: '#tree_coll_menu .ui-draggable',
    on: ['desk'],
  },
  {
    name: 'collection: scenario with its query explained',
    address: '/index.php?mod=coll&ACTION_ID=SCENARIO_EDIT&OBJECT_ID=3',
    // The rules of the scenario are awaited first, as a sign that its form is filled in. The query
    // that gets explained is part of that form.
    async open(page) {
      await page.locator('.ruleItem').first().waitFor();
      await page.getByRole('button', { name: said('Explain the query') }).click();
    },
    shows: '.query-tree',
    on: ['desk', 'phone'],
  },
  {
    name: 'collection: monitoring',
    address: '/index.php?mod=coll&section=monitoring',
    as: 'admin',
    // The advanced mode is switched on before the scenario is opened, so that its content is shown
    // with it from the start.
    async open(page) {
      await page.getByLabel(said('Advanced mode')).check();
      await page.getByRole('button', { name: said('Innovation') }).click();
    },
    shows: '.collScenarioMonitoringContent .menu_source_name',
    on: ['desk'],
  },
  {
    name: 'collection: source profile',
    address: '/index.php?mod=share&my=15',
    shows: '.reader-item .relevance-average__button',
    on: ['desk'],
  },
  {
    name: 'collection: discussions of a source',
    address: '/m/#dashboards/15',
    // Two levels: the discussions of the source, then the comments of the first one. `shows` asks
    // for the text of a comment, which appears after the second click.
    async open(page) {
      await page.getByRole('button', { name: said('Discussions') }).click();
      await page.locator('.external_comments').first().click();
    },
    shows: '.comment_desc',
    on: ['desk'],
  },

  // The bookmarklets
  { name: 'bookmarks to drag', address: '/bookmarks', shows: 'a[href^=javascript]' },

  // The UI kit's site

  // The UI kit's site
  { name: 'kit: form editors', address: '/m/?doc#/forms/form-editors', shows: '.jodit-wysiwyg' },
  { name: 'kit: grid', address: '/m/?doc#/shared-views/grid', shows: '.tableCell-input' },
  { name: 'kit: wizard', address: '/m/?doc#/shared-views/wizard', shows: '.wizard-form' },
  { name: 'kit: tree', address: '/m/?doc#/material-look/tree', shows: '.tree__icon' },
  { name: 'kit: section chips', address: '/m/?doc#/rubrique-test', shows: '.rubrique-chips', on: ['desk'] },
  {
    name: 'kit: newsletter fonts',
    address: '/m/?doc#/font-selector-test',
    shows: '.font-item',
    on: ['desk'],
  },
  {
    name: 'kit: newsletter themes',
    address: '/m/?doc#/theme-page-test',
    shows: '.color-cluster',
    on: ['desk'],
  },
  {
    name: 'kit: newsletter colours',
    address: '/m/?doc#/clusterize-color',
    shows: '.color-cluster',
    on: ['desk'],
  },
  { name: 'kit: expander', address: '/m/?doc#/material-look/expand', shows: '.expand' },
];
