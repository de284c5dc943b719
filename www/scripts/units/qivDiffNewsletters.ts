/*
 * Publishes the functions that display the newsletter basket header, history and wizard, along
 * with the template editor and preview, after the component bridge.
 */
import './qivComponentBridge';
import {
  displayBasketHeader,
  displayNewsletterHistory,
  displayNewsletterWizard,
} from '@classic/mod/diff/newsletters/launch';
import { createTplEditor, showTemplatePreview } from '@classic/mod/diff/newsletters/template-editor';
import { publish } from '@classic/shell/publish';

export default publish({
  displayBasketHeader,
  displayNewsletterHistory,
  displayNewsletterWizard,
  createTplEditor,
  showTemplatePreview,
});
