/** The tokens of our own pages, by the property in which browsers copy what an element looks like on them. */
const OWN_LOOKS = {
  'background-color': ['--bg', '--surface', '--sunken'],
  color: ['--text', '--text-2', '--text-3'],
  'font-family': ['--sans', '--serif'],
  'font-size': ['--font-sm', '--font-md', '--font-lg'],
};

/** As browsers write it in what they copy. */
function resolve(property: string, token: string): string {
  const probe = document.createElement('span');
  probe.style.setProperty(property, `var(${token})`);
  document.body.append(probe);
  const value = getComputedStyle(probe).getPropertyValue(property);
  probe.remove();
  return value;
}

/**
 * What is copied from a page takes its ground, ink and size along. Those of our own pages say nothing of a text, and would be
 * printed and sent with it; what its author has chosen stays.
 */
export function dropOwnLooks(markup: string): string {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  // Over a picture, it would stay as an empty button.
  for (const menu of body.querySelectorAll('.picture-with-actions__menu')) menu.remove();
  const styled = body.querySelectorAll<HTMLElement>('[style]');
  if (styled.length === 0) return markup;
  for (const [property, tokens] of Object.entries(OWN_LOOKS)) {
    const own = new Set(tokens.map((token) => resolve(property, token)));
    for (const { style } of styled)
      if (own.has(style.getPropertyValue(property))) style.removeProperty(property);
  }
  return body.innerHTML;
}
