import { cpSync } from 'node:fs';
import { filesIn, root } from './sources';

/** Pictures that code names by their path at run time, which the bundler doesn't see. */
export function copyPictures(): void {
  for (const file of filesIn('www/m', /\.(svg|png|jpe?g|webp)$/)) {
    cpSync(root + file, root + file.replace('www/m', 'dist/www'));
  }
}
