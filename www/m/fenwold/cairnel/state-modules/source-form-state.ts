/*
 * Gives the source form's state its main view, the same for new and existing sources.
 */
import BaseStateModule from '@/corvex/state-modules/base-state-module';
import SourceFormFactoryView from '@/fenwold/cairnel/components/source-form/views/source-form-factory.view';

export default class SourceFormState extends BaseStateModule {
  getMainView() {
    return SourceFormFactoryView;
  }
}
