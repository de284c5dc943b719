import type { Consts, RightModule, RightName, TypeName } from '@/consts';
import type { ScreenSize } from '@/lib/screen';
import type { AnyModel, Id } from '@/lib/mvc';

export type DisplayPosition = typeof Consts.STATES_LAYOUT_MAIN | typeof Consts.STATES_LAYOUT_PARENT;

/**
 * What a navigation hands to the stores and the views of its states. Whoever reads an option declares it:
 *
 *   declare module '@/lib/navigation/definitions' {
 *     interface StateConfig { withHistory?: boolean }
 *   }
 */
export interface StateConfig {
  id?: Id | null;
  filters?: object;
  /** Asks for the whole list, where it would come in pages. */
  all?: boolean;
  /** The place on the page to go to. */
  anchor?: string;
  /** False fetches again what is there already. */
  useCache?: boolean;
}

/** A state that may follow another one. */
export interface ChildLink {
  name: TypeName;
  /** Whether the child takes its parent's place (the default), or shows inside it. */
  displayPosition?: DisplayPosition;
  /** On a smaller screen than this, a child that shows inside its parent takes its place after all. */
  replaceBreakpoint?: ScreenSize;
  /** Where in the parent's data the collection lies that the child's views get, and under which option. */
  parentCollectionPath?: string;
  parentCollectionName?: string;
}

/** The methods of an owner that can run without being told anything. */
type MethodOf<Owner> = {
  [Name in keyof Owner]: Owner[Name] extends () => unknown ? Name : never;
}[keyof Owner] &
  string;

export interface StateAction<Method extends string = string> {
  /** The model's method that runs; without one, the method of the state's view. */
  callback: Method;
  /** The regions ("list/viewer") that lead from the state's main view to the view that is meant. */
  location?: string;
}

/** The one button that a state shows for its model, such as "follow". */
export interface IconAction<Method extends string = string> extends StateAction<Method> {
  icon: string;
  /** Its name, where the menu doesn't have the same action. */
  label?: string;
  /** The attribute by which the model tells the icon's look. */
  modelStyle?: string;
  /** The button exists only while this attribute is set. */
  requiredModelValue?: string;
}

/** An entry of the menu that a state shows for its model. */
export interface MenuAction<
  Method extends string = string,
  Test extends string = string,
> extends StateAction<Method> {
  label?: string;
  /** The attribute by which the model tells the label; wins over `label`. */
  modelLabel?: string;
  /** Left out on screens of this size. */
  hiddenOnScreenSize?: ScreenSize;
  rights?: { module: RightModule; type: RightName | RightName[] };
  rightsFromCallback?(): unknown;
  condition?(): unknown;
  /** The model's method that tells whether the entry shows. */
  modelCondition?: Test;
}

export interface MenuSeparator {
  separator: true;
}

/** Has the compiler find the methods that an action names: `iconAction: { … } satisfies IconOf<Topic>`. */
export type IconOf<Model> = IconAction<MethodOf<Model>>;
export type MenuOf<Model, View = never> = (
  MenuAction<MethodOf<Model> | MethodOf<View>, MethodOf<Model>> | MenuSeparator
)[];

/** A screen of an application: its address, its data, the module that gives its views, and its labels. */
export interface StateDefinition {
  type: TypeName;
  /** The segment of the address. */
  route?: string;
  /** The segment of a "model" is followed by its id, the one of a "collection" isn't. */
  dataType?: 'collection' | 'model';
  /** The request that fetches the data, and what it gets beside the navigation's own options. */
  storeUrl?: `store:${string}:${string}`;
  storeOptions?: StateConfig;
  /** The options that the address keeps behind a "?", where the state can't be found again without them. */
  addressOptions?: (keyof StateConfig)[];
  /** What follows the id in the address, where an option says which part of the data is shown, or led to the state below. */
  addressEnd?(config: StateConfig, below?: TypeName): string;
  /** The state module's id. */
  module?: string;
  children?: ChildLink[];

  // Labels are translation keys, or attributes of the state's model
  pageTitle?: string;
  pageTitleFromModel?: string;
  navbarLabel?: string;
  navbarLabelFromModel?: string;
  breadcrumbLabel?: string;
  breadcrumbLabelFromModel?: string;
  breadcrumbLabelFromModelI18n?: string;
  breadcrumbLabelFromCallback?(config: StateConfig & { shortModel?: AnyModel }): string;
  breadcrumbIcon?: string;

  /** Every visit fetches anew, even for the same id. */
  alwaysCreateNewInstance?: boolean;
  /** Reached from elsewhere, it replaces the last state of this kind in the path instead of starting a new one. */
  isRelativeState?: boolean;
  /** Only stands between others: going back passes over it. */
  ghostState?: boolean;
  /** False hides the quick search. */
  displayQuickSearch?: boolean;
  hasEditMode?: boolean;

  iconAction?: IconAction;
  menuActions?: (MenuAction | MenuSeparator)[];
}

/** The states of an application. The first child of `TYPE_ROOT` is its home. */
export type RoutingDefinitionGraph = Partial<Record<TypeName, StateDefinition>>;
