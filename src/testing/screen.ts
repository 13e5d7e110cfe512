/** Helpers for unit tests, which render components and use them like a user. */
import { NgZone, type Provider, type Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ActivatedRoute, convertToParamMap, type Params } from '@angular/router';
import { FieldDirective } from '../app/components/basics/inputs/field.directive';
import { ListEndComponent } from '../app/components/basics/tables/list-end.component';

/** A rendered component, or an element of it. */
type Screen = ComponentFixture<unknown> | Element;

const elementOf = (screen: Screen) =>
  screen instanceof ComponentFixture ? (screen.nativeElement as HTMLElement) : screen;

/**
 * Updates the screen immediately after an event, even if its event handler is still waiting for a response.
 */
const draw = () => TestBed.inject(NgZone).run(() => TestBed.tick());

/**
 * Renders a component and updates it after each change. `overrides` replaces some of the component's methods,
 * such as `close`.
 */
export function render<Component extends object>(
  componentType: Type<Component>,
  inputs: object = {},
  overrides: Partial<NoInfer<Component>> = {},
) {
  const screen = TestBed.createComponent(componentType);
  Object.assign(screen.componentInstance, overrides);
  setInputs(screen, inputs);
  screen.autoDetectChanges();
  return screen;
}

export function setInputs(screen: ComponentFixture<unknown>, inputs: object): void {
  for (const [name, value] of Object.entries(inputs)) screen.componentRef.setInput(name, value);
}

/** Finds an element by its accessible name, or by its text if it has none. */
const findByName = <Part extends HTMLElement>(screen: Screen, selector: string, name: string) =>
  [...elementOf(screen).querySelectorAll<Part>(selector)].find(
    (element) => (element.ariaLabel ?? element.textContent).trim() === name,
  );

export const button = (screen: Screen, name: string) =>
  findByName<HTMLIonButtonElement>(screen, 'button, ion-button, [role=tab]', name);

/** Taps the button with this name. Pass 2 as `times` for a double tap. */
export function tap(screen: Screen, name: string, times = 1): void {
  const target = button(screen, name);
  if (!target) throw new Error(`There is no "${name}" to tap.`);
  for (let time = 0; time < times; time++) target.click();
  draw();
}

export function tick(screen: Screen, name: string, checked = true): void {
  const box = findByName<HTMLIonCheckboxElement>(screen, 'ion-checkbox', name)!;
  box.checked = checked;
  box.dispatchEvent(new CustomEvent('ionChange', { detail: { checked } }));
  draw();
}

/** Returns the input or button that belongs to this caption. Null if the caption belongs to none. */
export const field = (screen: Screen, caption: string) =>
  [...elementOf(screen).querySelectorAll('label')].find(({ textContent }) =>
    textContent.startsWith(caption),
  )?.control as HTMLInputElement | null | undefined;

/** Types a text into the field with this caption, or into the first field if there is no caption. */
export function typeInto(screen: Screen, text: string, caption = ''): void {
  const element = caption ? field(screen, caption)! : elementOf(screen);
  const target = element.closest('input, textarea') ?? element.querySelector('input, textarea');
  (target as HTMLInputElement).value = text;
  target!.dispatchEvent(new Event('input', { bubbles: true }));
  draw();
}

/** Returns the texts of all elements that match the selector. */
export const texts = (screen: Screen, selector: string) =>
  [...elementOf(screen).querySelectorAll(selector)].map(({ textContent }) => textContent.trim());

/** Waits until the screen contains this text. */
export const waitForText = (screen: Screen, text: string | RegExp) =>
  vi.waitFor(() => expect(elementOf(screen).textContent).toMatch(text));

/** Returns all components of this type on the screen, such as all date fields. */
export const componentsIn = <Component>(
  screen: ComponentFixture<unknown>,
  componentType: Type<Component>,
) =>
  screen.debugElement
    .queryAll(By.directive(componentType))
    .map(({ componentInstance }) => componentInstance as Component);

/** Scrolls to the end of a long list, which then renders more rows. */
export function scrollToEnd(screen: ComponentFixture<unknown>): void {
  componentsIn(screen, ListEndComponent)[0].rows().showMore();
  draw();
}

/**
 * Fills in several fields, which are found by their captions. For fields with options, pass the label or the
 * value of an option.
 */
export function fill(screen: ComponentFixture<unknown>, values: Record<string, unknown>): void {
  for (const [caption, value] of Object.entries(values)) {
    const { componentInstance: target } = screen.debugElement.query(
      ({ componentInstance: component }) =>
        component instanceof FieldDirective && component.title() === caption,
    );
    const options: { value: unknown; label: string }[] = target.values?.() ?? [];
    const option = options.find(({ label }) => label === value);
    target.data.set(option ? option.value : value);
    draw();
  }
}

/**
 * Provides a page with the parameters in its address, such as the ID of a visit. `parameters` is called each
 * time the page reads them, so a test can change them.
 */
export const provideAddress = (parameters: () => Params): Provider => ({
  provide: ActivatedRoute,
  useValue: {
    get snapshot() {
      return { paramMap: convertToParamMap(parameters()) };
    },
  },
});
