import { Fault, text, type Field } from './fields';
import { html, type Html, type HtmlValue } from './html';
import { words } from './words';

/** Any other address could run a script in the page that links to it. */
export const isWebAddress = (address: string) => /^https?:\/\/\S+$/i.test(address) && URL.canParse(address);

export const NO_ADDRESS = words(
  'Enter an address that begins with “http”.',
  'Saisissez une adresse commençant par « http ».',
);

/** The address of a web page, or none. */
export const webAddress = (): Field<string> => (value, data) => {
  const address = text({ max: 4000 })(value, data);
  if (address && !isWebAddress(address)) throw new Fault(NO_ADDRESS);
  return address;
};

/** A link to a stored or sent address, in a window of its own; the content alone if it leads to no web page. */
export const outsideLink = (address: string, content: HtmlValue, attributes?: Html): Html =>
  isWebAddress(address)
    ? html`<a href="${address}" target="_blank" rel="noopener noreferrer" ${attributes}>${content}</a>`
    : html`${content}`;
