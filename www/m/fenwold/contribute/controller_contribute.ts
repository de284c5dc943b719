import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { capitalize } from '@/lib/helpers/formats';
import { history } from '@/lib/mvc';
import { closeCover, leavePlace, noteStep } from '@/lib/navigation/steps';
import { ventChannel } from '@/message-channels';
import type { ContributeType } from '@/corvex/components/contribute/contribution';
import routes from './constants/routes';
import MainLayout, { type MainLayoutOptions } from './components/main-layout/main-layout.view';

/** The entity that is proposed outlives a reload on another tab. */
interface KeptEntity {
  address?: string;
  params?: MainLayoutOptions['defaultParams'];
}

/** Shows the one layout of the application, on the tab that the address names. */
export default class AppController {
  private lastAddress = '';
  /** The address of the entity that is proposed, until it is created: it names it. */
  private entityAddress: string = routes.CONTRIBUTE_ENTITY;
  private entityParams: MainLayoutOptions['defaultParams'];

  constructor() {
    // Who goes back from a wrong address finds the one that took its place: the router hears of no change then.
    window.addEventListener('popstate', () => {
      if (window.location.hash.slice(1) === this.lastAddress) closeCover();
    });
  }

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
    this.noteAddress();
    ventChannel.trigger(Events.ROUTE_NOT_FOUND);
  }

  /** The address has changed already: whoever stays with what he has begun gets its own back. */
  private show(options: MainLayoutOptions): void {
    const question = leavePlace();
    if (!question) return this.open(options);
    void question.then((hasLeft) => {
      if (hasLeft) this.open(options);
      else this.noteAddress();
    });
  }

  private open(options: MainLayoutOptions): void {
    this.lastAddress = window.location.hash.slice(1);
    const { entity = {} } = (window.history.state ?? {}) as { entity?: KeptEntity };
    const isEntity = options.defaultTab === 'entity';
    this.entityAddress = isEntity ? this.lastAddress : (entity.address ?? routes.CONTRIBUTE_ENTITY);
    const { defaultParams = entity.params } = options;
    this.entityParams = defaultParams;
    const layout = new MainLayout({ ...options, defaultParams });
    layout.on('tab:show', (type: ContributeType) => this.noteTab(type));
    // The address would offer it anew.
    layout.on('entity:created', () => {
      this.entityAddress = routes.CONTRIBUTE_ENTITY;
      this.entityParams = undefined;
      if (this.lastAddress.startsWith(routes.CONTRIBUTE_ENTITY)) this.noteTab('entity');
    });
    App.getRegion().show(layout);
  }

  private noteTab(type: ContributeType): void {
    this.lastAddress = type === 'entity' ? this.entityAddress : type;
    this.noteAddress();
  }

  /** A reload leads back to the tab, and to the entity that is proposed. */
  private noteAddress(): void {
    history.navigate(this.lastAddress, { replace: true });
    const entity: KeptEntity = { address: this.entityAddress, params: this.entityParams };
    noteStep({ entity });
  }
}
