/** The notices of other people's work, which must go with every copy of what we deliver. */
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { read, root } from './sources';

interface License {
  name: string;
  version: string;
  /** The license's short name. */
  identifier?: string;
  text?: string;
}

function licenseOf(name: string, file = `node_modules/${name}/LICENSE`): License {
  const found = JSON.parse(read(`node_modules/${name}/package.json`)) as { version: string; license: string };
  return { name, version: found.version, identifier: found.license, text: read(file).trim() };
}

export const sansLicense = licenseOf('@fontsource-variable/source-sans-3');

/** The package of the icons has no file that holds its license. */
export const sheetLicenses = [
  sansLicense,
  licenseOf('@fontsource-variable/source-serif-4'),
  licenseOf('@iconify-json/tabler', 'www/styles/icons.license.txt'),
];

/** The bundler takes one notice from each package. */
export const furtherLicenses = ['NOTICE', 'licenses/LICENSE-d3'].map((file) =>
  licenseOf('echarts', `node_modules/echarts/${file}`),
);

/** Writes `licenses.md` into a folder of `dist`: these, and what the bundler noted there in `licenses.json`. */
export function writeLicenses(folder: string, licenses: License[]): void {
  const noted = `${root}${folder}/licenses.json`;
  const bundled = existsSync(noted) ? (JSON.parse(readFileSync(noted, 'utf8')) as License[]) : [];
  rmSync(noted, { force: true });
  const notices = [...bundled, ...licenses].map(
    ({ name, version, identifier = 'see below', text = '' }) =>
      `## ${name} ${version} (${identifier})\n\n${text}\n`,
  );
  writeFileSync(`${root}${folder}/licenses.md`, `# Licenses\n\n${notices.join('\n')}`);
}
