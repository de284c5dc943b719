/** What the editor of whole documents needs beyond that of forms: importing this adds it to the library. */
import './jodit';
import 'jodit/esm/plugins/font/font.js';
import 'jodit/esm/plugins/fullsize/fullsize.js';
import 'jodit/esm/plugins/hr/hr.js';
import 'jodit/esm/plugins/iframe/iframe.js';
import 'jodit/esm/plugins/search/search.js';
import 'jodit/esm/plugins/source/source.js';
import 'jodit/esm/plugins/symbols/symbols.js';
