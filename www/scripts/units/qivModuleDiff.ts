/*
 * Publishes DiffModule after the component bridge, list functions and user profile.
 */
import './qivComponentBridge';
import './qivDiffGlobals';
import './qivUserProfil';
import { DiffModule } from '@classic/mod/diff/diff.module';
import { publish } from '@classic/shell/publish';

export default publish({ DiffModule });
