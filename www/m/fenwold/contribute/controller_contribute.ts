import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { capitalize } from '@/lib/helpers/formats';
import { history } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ContributeType } from '@/corvex/components/contribute/contribution';
import routes from './constants/routes';
import MainLayout, { type MainLayoutOptions } from './components/main-layout/main-layout.view';

/** Shows the one layout of the application, on the tab that the address names. */
export default class AppController {
  private lastAddress = '';
  /** The address of the entity that is proposed, until it is created: it names it. */
  private entityAddress: string = routes.CONTRIBUTE_ENTITY;

  showDefaultScreen(): void {
    this.show({});
  }

  showNote(): void {
    this.show({ defaultTab: Consts.CONTRIBUTE_TYPE_NOTE });
  }

  showFile(): void {
    this.show({ defaultTab: Consts.CONTRIBUTE_TYPE_FILE });
  }

  showUrl(): void {
    this.show({ defaultTab: Consts.CONTRIBUTE_TYPE_URL });
  }

  showEntity(name?: string | null): void {
    this.show({ defaultTab: 'entity', defaultParams: { entityName: name ? capitalize(name) : false } });
  }

  onRouteNotFound(): void {
    if (!App.isStarted) return this.showDefaultScreen();
    history.navigate(this.lastAddress, { replace: true });
    ventChannel.trigger(Events.ROUTE_NOT_FOUND);
  }

  private show(options: MainLayoutOptions): void {
    this.lastAddress = window.location.hash.slice(1);
    this.entityAddress = options.defaultTab === 'entity' ? this.lastAddress : routes.CONTRIBUTE_ENTITY;
    const layout = new MainLayout(options);
    layout.on('tab:show', (type: ContributeType) => this.noteTab(type));
    // The address would offer it anew.
    layout.on('entity:created', () => {
      this.entityAddress = routes.CONTRIBUTE_ENTITY;
      if (this.lastAddress.startsWith(routes.CONTRIBUTE_ENTITY)) this.noteTab('entity');
    });
    App.getRegion().show(layout);
  }

  /** A reload leads back to the tab. */
  private noteTab(type: ContributeType): void {
    this.lastAddress = type === 'entity' ? this.entityAddress : type;
    history.navigate(this.lastAddress, { replace: true });
  }
}
