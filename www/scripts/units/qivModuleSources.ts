/*
 * Publishes SourcesModule after the source functions have been published.
 */
import './qivSourceGlobals';
import { SourcesModule } from '@classic/mod/sources/sources.module';
import { publish } from '@classic/shell/publish';

export default publish({ SourcesModule });
