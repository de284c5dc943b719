/**
 * The editing library with what every editor needs. Its own entry would bring thirty languages and plug-ins that
 * nobody here uses.
 */
import sheet from 'jodit/es2021/jodit.min.css?inline';
import { Jodit } from 'jodit/esm/jodit.js';
import english from 'jodit/esm/langs/en.js';
import french from 'jodit/esm/langs/fr.js';
import { Icon, Table, Uploader } from 'jodit/esm/modules/index.js';
import * as icons from 'jodit/esm/styles/icons/index.js';
import 'jodit/esm/plugins/backspace/backspace.js';
import 'jodit/esm/plugins/bold/bold.js';
import 'jodit/esm/plugins/clean-html/clean-html.js';
import 'jodit/esm/plugins/clipboard/clipboard.js';
import 'jodit/esm/plugins/delete/delete.js';
import 'jodit/esm/plugins/dtd/dtd.js';
import 'jodit/esm/plugins/enter/enter.js';
import 'jodit/esm/plugins/format-block/format-block.js';
import 'jodit/esm/plugins/hotkeys/hotkeys.js';
import 'jodit/esm/plugins/image/image.js';
import 'jodit/esm/plugins/image-properties/image-properties.js';
import 'jodit/esm/plugins/inline-popup/inline-popup.js';
import 'jodit/esm/plugins/justify/justify.js';
import 'jodit/esm/plugins/link/link.js';
import 'jodit/esm/plugins/ordered-list/ordered-list.js';
import 'jodit/esm/plugins/paste/paste.js';
import 'jodit/esm/plugins/placeholder/placeholder.js';
import 'jodit/esm/plugins/redo-undo/redo-undo.js';
import 'jodit/esm/plugins/resizer/resizer.js';
import 'jodit/esm/plugins/select/select.js';
import 'jodit/esm/plugins/size/size.js';
import 'jodit/esm/plugins/table-keyboard-navigation/table-keyboard-navigation.js';
import 'jodit/esm/plugins/toolbar-navigation/toolbar-navigation.js';
import 'jodit/esm/plugins/video/video.js';
import 'jodit/esm/plugins/wrap-nodes/wrap-nodes.js';

// Export names are identifiers, which cannot hold a hyphen, so an underscore stands in for it: an
// export `a_b` is registered as `a-b`. With a string as its pattern, `replace` changes the first
// underscore only, and a name without one is registered as it is.
for (const [name, icon] of Object.entries(icons)) Icon.set(name.replace('_', '-'), icon);
// The import binds these two to names in this module only; here they enter the library's own
// register under the same names, for code that has nothing but `Jodit` at hand. `Object.assign`
// works in place, so entries under other keys stay.
Object.assign(Jodit.modules, { Table, Uploader });
// Texts from the web part their lines by breaks alone: each would become a paragraph, with its break between them.
Jodit.defaultOptions.wrapNodes.exclude.delete('br');
// The library's texts have some slips.
Object.assign(Jodit.lang, {
  en: {
    ...english,
    'Insert format block': 'Paragraph style',
    'Insert youtube/vimeo video': 'Insert a video',
    'Change mode': 'Source code',
    'Open in fullsize': 'Full screen',
  },
  fr: {
    ...french,
    'Clear Formatting': 'Effacer la mise en forme',
    'Insert format block': 'Style de paragraphe',
    'Insert Unordered List': 'Liste à puces',
    'Insert Ordered List': 'Liste numérotée',
    'Insert youtube/vimeo video': 'Insérer une vidéo',
    'Change mode': 'Code source',
    'Open in fullsize': 'Plein écran',
    Find: 'Rechercher',
    Undo: 'Annuler la modification',
    Redo: 'Rétablir',
    paragraph: 'Paragraphe',
    Quadrate: 'Carré',
    'Lower Alpha': 'Lettres minuscules',
    'Lower Greek': 'Lettres grecques',
    'Lower Roman': 'Chiffres romains minuscules',
    'Upper Alpha': 'Lettres majuscules',
    'Upper Roman': 'Chiffres romains majuscules',
    'Alternative text': 'Texte de remplacement',
    Merge: 'Fusionner',
    Split: 'Scinder',
    'Split vertical': 'Scinder verticalement',
    'Split horizontal': 'Scinder horizontalement',
  },
});

// In the layer of the component kit, so that our own sheets win.
document.head.append(Object.assign(document.createElement('style'), { textContent: `@layer kit{${sheet}}` }));

/**
 * The library's own class, changed in place and not copied. A module body runs once however many
 * files import it, so the icons, texts and style element are set up a single time, and before the
 * importing file's own body: `rich-text.ts` reads `defaultOptions` while it loads and relies on
 * that. Importing the class straight from the library would not bring this set-up along, and a
 * type-only import, as in `tool-dialogs.ts`, is erased and runs nothing.
 */
export { Jodit };
