/*
 * Draws a small dialog beside a word and announces what the reader chooses there, without acting
 * on it. Rendering decides by rights and platform which action buttons exist at all; each call of
 * show then fills in the names and hides or disables what does not fit the word. Buttons and keys
 * trigger the same events, which a listener turns into moves or actions. The state field separates
 * a first opening from a change of place: the layer is opened once, while the following of the
 * anchor is renewed with every show. The view has to be rendered before show is called.
 */
import App from '@/app';
import { Consts, type RightName } from '@/consts';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';
import { openLayer } from '@/ui/core/layers';
import { place } from '@/ui/core/place';
import type MDCIconButton from '@/ui/mdc-icon-button/mdc-icon-button.view';
import { canShow } from '@/corvex/components/document-highlighter/entity-links';

interface MarkMenuOptions {
  /** Without one, the menu keeps its place in the window if the page is higher than that. */
  position?: 'fixed' | 'absolute';
}

/** What the menu tells and offers at one mark. */
export interface MarkDetails {
  /**
   * Without one, the menu is not placed beside anything and does not close by scrolling.
   */
  anchorElement?: HTMLElement;
  /**
   * If empty, the title and selectedText keep their previous values.
   */
  name: string;
  /** Its other names; the name itself may be among them. */
  syno?: readonly string[];
  removeNavigation?: boolean;
  /** How many marks there are of its kind, and of the term itself. */
  countOfType?: number;
  countOfTypeElement?: number;
  canCreateEntity?: boolean;
  /** The term is an entity that can be shown. */
  canEditEntity?: boolean;
  /** The term is the name of an entity. */
  isAnalyseConcept?: boolean;
  typeConceptFound?: string;
}

type MoveButton = 'prev' | 'next' | 'prevoftype' | 'nextoftype';

/**
 * The order counts: the template takes the first two as the moves within a kind and the rest as
 * those within a term, and drawMoves expects the previous one before the next.
 */
const MOVES = [
  { name: 'prev', icon: 'angle-left', event: 'click:previous', label: 'previous' },
  { name: 'next', icon: 'angle-right', event: 'click:next', label: 'next' },
  { name: 'prevoftype', icon: 'angle-double-up', event: 'click:previous:of:type', label: 'previous' },
  { name: 'nextoftype', icon: 'angle-double-down', event: 'click:next:of:type', label: 'next' },
] as const;

/**
 * The flag decides at rendering whether a button is drawn; show can merely hide or reveal one that
 * exists.
 */
const ACTIONS = [
  { name: 'create-entity', icon: 'plus', event: 'click:create:entity', flag: 'canAddEntity' },
  { name: 'view-entity', icon: 'eye', event: 'click:view:entity', flag: 'canViewEntity' },
  { name: 'edit-entity', icon: 'pencil', event: 'click:manage:concept', flag: 'canEditEntity' },
  { name: 'search', icon: 'search', event: 'click:search', flag: 'canSearch' },
] as const;

const KEYS: Record<string, string> = {
  ArrowLeft: 'click:previous',
  ArrowRight: 'click:next',
  ArrowUp: 'click:previous:of:type',
  PageUp: 'click:previous:of:type',
  ArrowDown: 'click:next:of:type',
  PageDown: 'click:next:of:type',
};

const OPEN = 'mark-navigation-menu--open';

/** Stands beside a marked word: what it is, where else it is marked, and what can be done with it. */
export default class MarkNavigationMenu extends View<MarkMenuOptions> {
  declare state: 'closed' | 'opened';
  declare selectedText: string;
  declare typeConceptFound: string;
  declare uiComponents?: Record<string, MDCIconButton>;
  declare private closeLayer?: () => void;
  declare private stopFollowing?: () => void;

  /**
   * The fields are just declared, so no field initialiser can run after the base constructor and
   * wipe what is set here.
   */
  preinitialize() {
    Object.assign(this, { state: 'closed', selectedText: '', typeConceptFound: '' });
  }

  className() {
    return 'mark-navigation-menu';
  }

  attributes() {
    // A tabindex of -1 lets onFocus put the focus on the dialog, although Tab does not stop at it.
    return { role: 'dialog', tabindex: '-1' };
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { keydown: 'handleKeydown_', 'click .js-aliases-button': 'toggleAliases' };
  }

  uiEvents() {
    return Object.fromEntries(
      [...MOVES, ...ACTIONS].map(({ name, event }) => [
        `MDCButton:interaction ${name}`,
        () => this.triggerMethod(event),
      ]),
    );
  }

  serializeData() {
    // These flags hold for as long as the markup does. On a small screen or in the reading
    // application the three entity actions are not drawn, whatever the rights.
    const isReading = APP_NAME === Consts.APP_LANTERNEL;
    const may = (right: RightName) =>
      !isReading && !App.isMobileSize() && checkUserRight(Consts.MODULE_ONTO, [Consts.RIGHT_ADMIN, right]);
    return {
      canSearch: !isReading && canShow(Consts.TYPE_META_SEARCH),
      canAddEntity: may(Consts.RIGHT_ADD),
      canEditEntity: may(Consts.RIGHT_EDIT),
      canViewEntity: canShow(Consts.TYPE_ENTITY) && may(Consts.RIGHT_VIEW),
    };
  }

  template(flags: ReturnType<MarkNavigationMenu['serializeData']>) {
    const [groupMoves, termMoves] = [MOVES.slice(0, 2), MOVES.slice(2)];
    return html`<div class="mark-navigation-menu__head">
        <strong class="mark-navigation-menu__title js-title"></strong>
        <span class="mark-navigation-menu__alias js-aliases">
          <span class="js-primary-alias"></span>
          <button
            type="button"
            class="mark-navigation-menu__more js-aliases-button icon-arrow-drop-down"
            aria-expanded="false"
            aria-label="${t('main:metamenu.associated-aliases')}"
          ></button>
        </span>
      </div>
      <div class="mark-navigation-menu__aliases js-alias-list" hidden>
        <p>${t('main:metamenu.associated-aliases')}</p>
        <ul></ul>
      </div>
      <div class="mark-navigation-menu__actions">
        ${drawMoves(groupMoves, 'group-terms')} ${drawMoves(termMoves, 'similar-term')}
        <span class="mark-navigation-menu__spacer"></span>
        ${ACTIONS.filter(({ flag }) => flags[flag]).map(({ name, icon }) =>
          drawButton(name, icon, t(`main:metamenu.${name}`)),
        )}
      </div>`;
  }

  onBeforeDestroy() {
    // Releases the layer and the observer directly instead of through hide, so no hiding is
    // announced during destruction.
    this.closeLayer?.();
    this.stopFollowing?.();
  }

  show(details: MarkDetails): void {
    const { el } = this;
    const { position } = this.options;
    const isHigh = document.documentElement.scrollHeight > window.innerHeight;
    el.classList.add(OPEN);
    el.classList.toggle('mark-navigation-menu--fixed', position ? position === 'fixed' : isHigh);
    this.typeConceptFound = details.typeConceptFound ?? '';
    this.showName(details);
    this.showMoves(details);
    this.toggleControl('create-entity', details.canCreateEntity);
    this.toggleControl('view-entity', details.canEditEntity);
    this.toggleControl('edit-entity', details.isAnalyseConcept);
    // The previous anchor has to be let go first; otherwise its observer could close the menu when
    // that mark scrolls out of sight.
    this.stopFollowing?.();
    const { anchorElement } = details;
    this.stopFollowing = anchorElement && this.follow(anchorElement);
    // When the menu moves from mark to mark it is already open, and a second layer would replace
    // the only handle for closing the first.
    if (this.state === 'closed') {
      this.closeLayer = openLayer({
        element: el,
        onEscape: () => this.hide(),
        onPressOutside: () => this.hide(),
        // On a phone, however it is held, "back" closes it alone.
        coversPage: App.isMobile() || App.isMobileSize(),
      });
    }
    this.state = 'opened';
  }

  hide(): void {
    // Several causes can ask for hiding, such as Escape, a press outside or scrolling. The first
    // one changes the state, so later ones announce nothing.
    if (this.state === 'closed') return;
    this.state = 'closed';
    this.closeLayer?.();
    this.stopFollowing?.();
    this.el.classList.remove(OPEN);
    this.triggerMethod('MarkNavigationMenu:hide');
  }

  /** Takes the keyboard, so that its keys lead from mark to mark. */
  onFocus() {
    this.el.focus({ preventScroll: true });
  }

  handleKeydown_(event: JQuery.KeyDownEvent): void {
    // Keys without an entry keep their usual effect, so Home still scrolls the page.
    const announced = KEYS[event.key];
    if (!announced) return;
    event.preventDefault();
    this.triggerMethod(announced);
  }

  toggleAliases(): void {
    const list = this.el.querySelector<HTMLElement>('.js-alias-list')!;
    list.hidden = !list.hidden;
    // Set together with the hidden state, so that assistive technology is told what is on the
    // screen.
    this.el.querySelector('.js-aliases-button')!.ariaExpanded = String(!list.hidden);
  }

  /** Stays beside a mark, and closes once that has been scrolled away. */
  private follow(mark: HTMLElement): () => void {
    const stopPlacing = place(this.el, mark, { placement: 'bottom-start' });
    // What lies over the top of the page covers marks, too.
    const covered = Number.parseFloat(getComputedStyle(mark).scrollMarginTop) || 0;
    // An observer reports once at the start, when the mark may still be out of view. Closing waits
    // until it has been seen: false, true, false closes at the third report, but a first false
    // does not.
    let wasSeen = false;
    const sight = new IntersectionObserver(
      (entries) => {
        // One call can bring several changes, of which the last is the newest.
        const isSeen = Boolean(entries.at(-1)?.isIntersecting);
        if (wasSeen && !isSeen) this.hide();
        wasSeen ||= isSeen;
      },
      { rootMargin: `-${covered}px 0px 0px` },
    );
    sight.observe(mark);
    return () => {
      stopPlacing();
      sight.disconnect();
    };
  }

  private showName({ name, syno = [] }: MarkDetails): void {
    const { el } = this;
    if (name) {
      this.selectedText = name;
      el.ariaLabel = name;
      el.querySelector('.js-title')!.textContent = name;
    }
    // Drops the name itself whatever its case. The sort goes by character codes, capitals first,
    // so for 'Prague' the list praha, Prague, Prag becomes Prag, praha.
    const aliases = syno.filter((alias) => alias.toLowerCase() !== name.toLowerCase()).toSorted();
    el.querySelector('.js-aliases')!.classList.toggle('hidden', aliases.length === 0);
    // One alias is shown beside the title and needs no list; from two on, the button opens them
    // all.
    el.querySelector('.js-aliases-button')!.classList.toggle('hidden', aliases.length < 2);
    el.querySelector('.js-primary-alias')!.textContent = aliases[0] ?? '';
    // Set as text, so a name that contains markup is shown as it is written.
    const items = aliases.map((alias) => Object.assign(document.createElement('li'), { textContent: alias }));
    el.querySelector('.js-alias-list ul')!.replaceChildren(...items);
    // A list left open at the previous mark is folded again, through toggleAliases so that the
    // button agrees.
    if (!el.querySelector<HTMLElement>('.js-alias-list')!.hidden) this.toggleAliases();
  }

  private showMoves({ removeNavigation, countOfType = 0, countOfTypeElement = 0 }: MarkDetails): void {
    for (const moves of this.el.querySelectorAll('.js-moves')) {
      moves.classList.toggle('hidden', Boolean(removeNavigation));
    }
    // With counts of 3 and 1, the moves within the kind work and those within the term are
    // disabled. Counts that are left out are 0 and disable both pairs.
    const isAlone = countOfType < 1 || (countOfType === 1 && countOfTypeElement === 1);
    this.disable(['prev', 'next'], isAlone);
    this.disable(['prevoftype', 'nextoftype'], countOfTypeElement <= 1);
  }

  private disable(buttons: MoveButton[], isDisabled: boolean): void {
    for (const name of buttons) this.uiComponents![name]!.setDisabled(isDisabled);
  }

  private toggleControl(name: (typeof ACTIONS)[number]['name'], isShown = false): void {
    // The button may not have been drawn for lack of a right, hence the optional access. A detail
    // that is left out hides the button.
    this.uiComponents![name]?.el.classList.toggle('hidden', !isShown);
  }
}

function drawButton(name: string, icon: string, label: string): Html {
  // The name in the data attribute is the one by which uiEvents, disable and toggleControl address
  // the button.
  return iconButton(`icon-${icon}`, label, { 'mdc-icon-button': true, 'data-ui-name': name });
}

function drawMoves(moves: readonly (typeof MOVES)[number][], labelKey: string): Html {
  // The same words label the group, stand between the two buttons and are filled into the label of
  // each.
  const what = t(`main:metamenu.${labelKey}`);
  const [previous, next] = moves.map(({ name, icon, label }) =>
    drawButton(name, icon, t(`main:metamenu.${label}`, { what })),
  );
  return html`<span class="mark-navigation-menu__moves js-moves" role="group" aria-label="${what}">
    ${previous}<span>${what}</span>${next}
  </span>`;
}
