/*
 * Publishes templateHelpers after the controller unit.
 */
import './qivController';
import { publish } from '@classic/shell/publish';
import { templateHelpers } from '@classic/shell/template-helpers';

/**
 * The key adds a prefix, so pages know the helpers as qivTemplateHelpers.
 */
export default publish({ qivTemplateHelpers: templateHelpers });
