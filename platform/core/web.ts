/** Escapes a value for the text and the attributes of a page. */
export const escapeHtml = (value: unknown) =>
  String(value).replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** JSON that can stand in a script of a page. */
export const scriptJson = (value: unknown) => JSON.stringify(value).replace(/</g, '\\u003c');

/** The sheet of an application, which names its fonts relative to itself. */
export const STYLES_PATH = 'styles/application.css';

export interface PageParts {
  title: string;
  language?: string;
  head?: string;
  body: string;
}

export const page = ({ title, language = 'en', head = '', body }: PageParts) => `<!doctype html>
<html lang="${escapeHtml(language)}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<title>${escapeHtml(title)}</title>
${head}
</head>
<body>
${body}
</body>
</html>
`;
