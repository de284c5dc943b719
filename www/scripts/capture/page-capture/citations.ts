/** The bibliographic database Scopus shows citations on a page whose export says much more than its markup. */
const HOST = 'www.scopus.com';

const WANTED = {
  view: ['SpecifyFields'],
  selectedAbstractInformationItemsAll: ['on'],
  selectedAbstractInformationItems: ['Abstract', 'Author+Keywords', 'Index+Keywords'],
  selectedCitationInformationItemsAll: ['on'],
  selectedCitationInformationItems: [
    'Author%28s%29',
    'Document+title',
    'Year',
    'Source+title',
    'Volume%2C+Issue%2C+Pages',
    'Citation+count',
    'Source+and+Document+Type',
  ],
  selectedBibliographicalInformationItems: ['Affiliations'],
};

export const isCitationPage = (address: string) => address.includes(`${HOST}/citation/output.url`);

export function exportAddress(pageAddress: string, form: HTMLFormElement): string {
  const scheme = /^https?(?=:)/.exec(pageAddress)?.[0] ?? 'http';
  const hidden = [...form.querySelectorAll('input')].filter(
    ({ type, name }) => type === 'hidden' && name !== 'view',
  );
  return [
    `${scheme}://${HOST}/citation/export.url?exportFormat=CSV`,
    ...hidden.map(({ name, value }) => `${name}=${encodeURI(value)}`),
    ...Object.entries(WANTED).flatMap(([name, values]) => values.map((value) => `${name}=${value}`)),
  ].join('&');
}

/** The page waits for the answer, since the form that carries it leaves at once. */
export function fetchExport(address: string): string | false {
  const request = new XMLHttpRequest();
  try {
    request.open('GET', address, false);
    request.send();
  } catch {
    return false;
  }
  return request.status === 200 && request.responseText;
}
