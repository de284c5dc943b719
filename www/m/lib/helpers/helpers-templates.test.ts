/*
 * Runs the template helpers and compares the text or markup they return. Markup is either parsed
 * into a detached element by draw, so that classes, attributes and styles are read as the DOM sees
 * them, or shortened to signs by icons. Labels come from a small set of English resources loaded
 * before the tests. The tests share the i18next language, App.isInEditMode and the replies of
 * mainChannel, so their order and their resets matter.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import type { Html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import type { ContextEntry } from '@/lib/navigation/context';
import { mainChannel } from '@/message-channels';
import App from '@/app';
import {
  checkCondition,
  countCountries,
  displayAvatar,
  displayCompanyLogo,
  displayDocDateByType,
  displayMood,
  displayProgressBar,
  displayStars,
  displayTruth,
  editModeFn,
  formatSourceDate,
  formatSqlDateTime,
  formatTimestamp,
  hasDocDate,
  lightenColor,
  pluralize,
} from './helpers-templates';

/**
 * Months count from 0, so 3 is April. The date is built in local time, which lets the expected
 * hours hold in whichever time zone the tests run; the division turns milliseconds into the
 * seconds that formatTimestamp takes.
 */
const BIRTHDAY = new Date(1984, 3, 28, 4, 0, 9).getTime() / 1000;

// Both labels hold the breakingSpace placeholder, because displayDocDateByType splits the
// translated text there into label and date.
beforeAll(async () => {
  const articleReader = {
    diff_created_on: 'Written on__breakingSpace____date__',
    diff_validation_on: 'Validated on__breakingSpace____date__',
  };
  await i18next.init({
    lng: 'en',
    ns: ['main'],
    defaultNS: 'main',
    resources: { en: { main: { articleReader } } },
  });
});

function draw(markup: Html): HTMLElement {
  const element = document.createElement('div');
  element.innerHTML = markup.text;
  return element;
}

/** Icons as a reader sees them: full, empty, and the text between them. */
function icons(markup: Html): string {
  // \w does not match a hyphen, so the optional group alone picks up "-empty": "icon-star-empty"
  // becomes "-" and "icon-star" becomes "+".
  return markup.text.replace(/<span class="icon icon-\w+?(-empty)?"><\/span>/g, (_, empty) =>
    empty ? '-' : '+',
  );
}

describe('template helpers', () => {
  it('draw ratings', () => {
    expect(icons(displayStars('1,3'))).toBe('+--, +++');
    expect(icons(displayStars([0, 2]))).toBe('---, ++-');
    // 0 is a level of its own and draws four empty circles; only a negative value draws nothing.
    expect([4, 0, -1].map((value) => icons(displayTruth(value)))).toEqual(['++++', '----', '']);
    expect(displayMood(2).text).toBe('<span class="icon icon-meh"></span>');
    expect(displayMood(0).text).toBe('');
    // Values are cut to whole numbers and held between 0 and 100: "12.7" gives 12, 250 gives 100,
    // and a text without a number counts as 0.
    const widths = ['250', '12.7', 'abc', -3].map(
      (value) => draw(displayProgressBar(value)).querySelector<HTMLElement>('.determinate')!.style.width,
    );
    expect(widths).toEqual(['100%', '12%', '0%', '0%']);
  });

  // A null picture or an empty name gives "?" before initials are tried. The second initial is
  // that of the last word, so "jean de la tour" gives JT, and a trailing blank adds none.
  it.each([
    ['Jean Dupont', '', 'JD', 'avatar-default avatar-colorJ'],
    ['jean de la tour', '/img/logo.png', 'JT', 'avatar-default avatar-colorJ'],
    ['Jean ', '', 'J', 'avatar-default avatar-colorJ'],
    ['', '/data/1', '?', 'avatar-default avatar-empty'],
    ['Jean', null, '?', 'avatar-default avatar-empty'],
    ['Jean', '12', '', 'avatar-image'],
  ])('draw the avatar of "%s" with the picture %j', (name, avatar, text, classes) => {
    const element = draw(displayAvatar(name, avatar)).firstElementChild!;
    expect([element.textContent, element.className]).toEqual([text, classes]);
  });

  it('draw logos, without letting a name or an address become markup or style', () => {
    const missing = draw(displayCompanyLogo('', null, 'img-responsive', true)).firstElementChild!;
    expect(missing.className).toBe('company-logo img-responsive');
    expect(missing.getAttribute('title')).toBe('');
    expect(missing.getAttribute('style')).toContain('company_logo_default.svg');
    // One semicolon closes the size and another follows the optional height, so two stand together
    // when no height is given.
    expect(missing.getAttribute('style')).toMatch(/background-size:50px;;$/);

    // The quote and bracket in this address would end url() early; position would then read
    // "fixed" instead of staying empty.
    const address = 'https://logos.example/a.png") ; position: fixed; x: url("';
    const background = draw(
      displayCompanyLogo(address, '"><img src=x>', null, true, '100%'),
    ).firstElementChild!;
    expect((background as HTMLElement).style.position).toBe('');
    expect((background as HTMLElement).style.height).toBe('100%');
    expect(background.getAttribute('title')).toBe('"><img src=x>');
    const picture = draw(displayCompanyLogo('javascript:alert(1)', 'Acme')).querySelector('img')!;
    expect(picture.getAttribute('src')).toBe('');
  });

  it('write timestamps by the name of a format; 0 is no date', () => {
    const formats = [
      'shortFormat',
      'shortFormatNoSeconds',
      'localizedFullDate',
      'englishFormat',
      'other',
      false,
    ];
    // "other" and false have no pattern of their own and fall back to the long date.
    expect(formats.map((format) => formatTimestamp(format as string, BIRTHDAY))).toEqual([
      '28/04/1984 04:00:09',
      '28/04/1984 04:00',
      '28 April 1984, 04:00',
      '1984/04/28',
      '28 April 1984',
      '28 April 1984',
    ]);
    expect(formatTimestamp('englishFormat', 0)).toBe('');
    expect(formatSqlDateTime('capitalizeTime', '1984-04-28 04:00:00')).toBe('28 April 1984 04:00');
    // Seconds, milliseconds, a day and a day with time all lead to the same date; an empty text
    // and one that is no date give an empty text.
    const sourceDates = [BIRTHDAY, BIRTHDAY * 1000, '1984-04-28', '1984-04-28T10:00:00', '', 'never'];
    expect(sourceDates.map(formatSourceDate)).toEqual([...Array(4).fill('28/04/1984'), '', '']);
  });

  it('tell and label the dates that a document has', () => {
    const fields: Record<string, number> = {
      timestamp: BIRTHDAY,
      datetimeExpire: 0,
      datetimeValidation: BIRTHDAY,
    };
    const document = { get: (name: string) => fields[name] };
    const kinds = ['date_article', 'date_validation', 'date_expire', 'date_publish'];
    // "date_article" is not in the table of kinds and falls back to the timestamp field. An expiry
    // of 0 and a missing publishing date both count as no date.
    expect(kinds.map((kind) => hasDocDate(kind, document))).toEqual([true, true, false, false]);
    expect(displayDocDateByType('date_validation', document)).toBe('Validated on 28/04/1984 04:00');
    expect(displayDocDateByType('date_expire', document)).toBe('');
    const labelled = draw(displayDocDateByType('date_article', document, true));
    expect(labelled.querySelector('.metadatum-label')!.textContent).toBe('Written on');
    expect(labelled.textContent!.replace(/\s+/g, ' ').trim()).toBe('Written on 28/04/1984 04:00');
  });

  it('hide elements by the edit mode of states that have one', () => {
    const state = { hasEditMode: false };
    // The reply hands out the same state object each time, so changing hasEditMode below takes
    // effect at the next call.
    mainChannel.reply(
      'states:getCurrentContext',
      () => ({ node: { nodeDefinition: { state } } }) as ContextEntry,
    );
    expect(editModeFn()).toBe('');
    state.hasEditMode = true;
    // An element is hidden when App.isInEditMode equals hideOnEdit: outside edit mode that hides
    // the plain one, and in edit mode the other.
    expect([editModeFn(), editModeFn(true)]).toEqual([
      'js-editmode-element hidden',
      'js-editmode-element-hide',
    ]);
    App.isInEditMode = true;
    expect([editModeFn(), editModeFn(true)]).toEqual([
      'js-editmode-element',
      'js-editmode-element-hide hidden',
    ]);
    // Both the flag and the reply outlive this test unless they are put back.
    App.isInEditMode = false;
    mainChannel.stopReplying('states:getCurrentContext');
  });

  it('write plurals, colours, counts and comparisons', async () => {
    const words = ['category', 'search', 'news', 'item'];
    expect(words.map((word) => pluralize(2, word))).toEqual(['categories', 'searches', 'news', 'items']);
    // Only English adds "es" after an h, hence "searchs" here. Nothing switches the language back,
    // so tests that expect English have to come before this one.
    await i18next.changeLanguage('fr');
    expect([pluralize(2, 'search'), pluralize(1, 'item')]).toEqual(['searchs', 'item']);
    // Each channel moves halfway to 255: 00 gives 127.5, rounded to 128, which is 80 in
    // hexadecimal, while ff stays.
    expect(['000000', 'ff0000', 'ffffff'].map(lightenColor)).toEqual(['808080', 'ff8080', 'ffffff']);
    expect(countCountries('FR', [{ country: 'FR' }, { country: 'DE' }, {}])).toBe(2);
    // "!=" is not among the known operators, so the result is false although 1 and 2 differ.
    expect([checkCondition('1', '==', 1), checkCondition('1', '===', 1), checkCondition(1, '!=', 2)]).toEqual(
      [true, false, false],
    );
  });
});
