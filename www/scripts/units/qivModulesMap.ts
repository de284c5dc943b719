import './qivModule';
import { ModulesMap } from '@classic/shell/modules/modules-map';
import { publish } from '@classic/shell/publish';

export default publish({ ModulesMap });
