import { ask } from '@classic/shell/io/ask';

/** A server that collects sources, as the monitoring knows it. The id -1 both indexes and runs scripts. */
export interface SourceServer {
  id: number | string;
  name: string;
  /** It is one of the catalogue's cloud service. */
  saas?: boolean;
  /** It answers queries by scripts, and indexes nothing. */
  script?: boolean;
  type?: string;
}

export interface ServersData {
  servers: SourceServer[];
  default_server: SourceServer['id'];
  data?: unknown;
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'sources.getServersData': { fields: { section: 'monitoring'; serverdata: true }; payload: ServersData };
  }
}

export async function askServers(signal?: AbortSignal): Promise<ServersData> {
  return (await ask('sources.getServersData', { section: 'monitoring', serverdata: true }, { signal }))
    .YUIParam;
}
