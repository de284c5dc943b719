/*
 * Shows the video viewer in a dialog, under a bar with a close button in full screen and under a
 * plain title otherwise. The template and onRender ask the same question, so the bar's region is
 * filled just where its element was drawn. The viewer inside sends an event up to change the size.
 */
import type Attachment from '@/corvex/models/attachment.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import MDCTopAppBar from '@/ui/mdc-top-app-bar/mdc-top-app-bar.view';
import VideoViewer from './video-viewer.view';

class VideoBar extends MDCTopAppBar<object, Attachment> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`${iconButton('icon-cancel', t('main:dialog.close'), { 'mdc-icon-button': true, class: 'mdc-top-app-bar__navigation-icon' })}
      <span class="mdc-top-app-bar__title">${this.model.get('title')}</span>`;
  }
}

export default class VideoViewerDialog extends MDCDialog<MDCDialogOptions, Attachment> {
  className() {
    return 'video-viewer-dialog';
  }

  regions() {
    return { bar: '.js-bar', viewer: '.mdc-dialog__content' };
  }

  childViewEvents() {
    // The viewer triggers this from its two size buttons.
    return { 'video:dialog:toggle:fullscreen': 'toggleFullScreen' };
  }

  template() {
    return html`${
        this.isFullScreen
          ? html`<div class="js-bar"></div>`
          : html`<h2 class="mdc-dialog__title">${this.model.get('title')}</h2>`
      }
      <div class="mdc-dialog__content"></div>`;
  }

  onRender() {
    const { model } = this;
    if (this.isFullScreen) {
      const bar = new VideoBar({ model });
      // The button in the bar closes the dialog with the same action name that the dialog's own
      // strings hold.
      bar.on(bar.strings.NAVIGATION_EVENT, () => this.close(this.strings.CLOSE_ACTION));
      this.showChildView('bar', bar);
    }
    this.showChildView('viewer', new VideoViewer({ model }));
  }

  toggleFullScreen(): void {
    // Changes the class without drawing again, so the viewer stays in place with its video and
    // open panel.
    this.el.classList.toggle('mdc-dialog--full-screen');
  }
}
