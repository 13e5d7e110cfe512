/** Shows components to a test, which does and reads there what a user would. */
import { NgZone, type Provider, type Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ActivatedRoute, convertToParamMap, type Params } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { FieldDirective } from '../app/components/basics/inputs/field.directive';
import es from '../assets/i18n/es.json';

/** A rendered component, or an element of it. */
type Screen = ComponentFixture<unknown> | Element;

const elementOf = (screen: Screen) =>
  screen instanceof ComponentFixture ? (screen.nativeElement as HTMLElement) : screen;

/** Shows at once what an event has changed, also where the rest of it takes time. */
const draw = () => TestBed.inject(NgZone).run(() => TestBed.tick());

/** Shows a component, which follows every change by itself. `own` replaces methods of it, such as `close`. */
export function render<Component extends object>(
  kind: Type<Component>,
  inputs: object = {},
  own: Partial<NoInfer<Component>> = {},
) {
  const screen = TestBed.createComponent(kind);
  Object.assign(screen.componentInstance, own);
  setInputs(screen, inputs);
  screen.autoDetectChanges();
  return screen;
}

export function setInputs(screen: ComponentFixture<unknown>, inputs: object): void {
  for (const [name, value] of Object.entries(inputs)) screen.componentRef.setInput(name, value);
}

/** By its label, or else by its text. */
const named = <Part extends HTMLElement>(screen: Screen, kinds: string, name: string) =>
  [...elementOf(screen).querySelectorAll<Part>(kinds)].find(
    (one) => (one.ariaLabel ?? one.textContent).trim() === name,
  );

export const button = (screen: Screen, name: string) =>
  named<HTMLIonButtonElement>(screen, 'button, ion-button, [role=tab]', name);

/** Taps a button by its name; a user in a hurry does so twice. */
export function tap(screen: Screen, name: string, times = 1): void {
  const target = button(screen, name);
  if (!target) throw new Error(`There is no "${name}" to tap.`);
  for (let time = 0; time < times; time++) target.click();
  draw();
}

export function tick(screen: Screen, name: string, checked = true): void {
  const box = named<HTMLIonCheckboxElement>(screen, 'ion-checkbox', name)!;
  box.checked = checked;
  box.dispatchEvent(new CustomEvent('ionChange', { detail: { checked } }));
  draw();
}

/** The input or button below this caption; null where the caption stands alone. */
export const field = (screen: Screen, caption: string) =>
  [...elementOf(screen).querySelectorAll('label')].find(({ textContent }) =>
    textContent.startsWith(caption),
  )?.control as HTMLInputElement | null | undefined;

/** Types into the field with this caption, or else into the first one there. */
export function typeInto(screen: Screen, text: string, caption = ''): void {
  const element = caption ? field(screen, caption)! : elementOf(screen);
  const target = element.closest('input, textarea') ?? element.querySelector('input, textarea');
  (target as HTMLInputElement).value = text;
  target!.dispatchEvent(new Event('input', { bubbles: true }));
  draw();
}

/** The text of each element that fits the selector. */
export const texts = (screen: Screen, selector: string) =>
  [...elementOf(screen).querySelectorAll(selector)].map(({ textContent }) => textContent.trim());

/** Until this stands there. */
export const says = (screen: Screen, text: string | RegExp) =>
  vi.waitFor(() => expect(elementOf(screen).textContent).toMatch(text));

/** The components of one kind on the screen, such as its fields. */
export const componentsIn = <Component>(screen: ComponentFixture<unknown>, kind: Type<Component>) =>
  screen.debugElement
    .queryAll(By.directive(kind))
    .map(({ componentInstance }) => componentInstance as Component);

/** Fills in fields by their captions, one after the other: an option by its label or its value. */
export function fill(screen: ComponentFixture<unknown>, values: Record<string, unknown>): void {
  for (const [caption, value] of Object.entries(values)) {
    const { componentInstance: target } = screen.debugElement.query(
      ({ componentInstance: one }) => one instanceof FieldDirective && one.title() === caption,
    );
    const options: { value: unknown; label: string }[] = target.values?.() ?? [];
    const option = options.find(({ label }) => label === value);
    target.data.set(option ? option.value : value);
    draw();
  }
}

/** Shows the texts of the interface in place of their names. */
export function useSpanish(): void {
  const translate = TestBed.inject(TranslateService);
  translate.setTranslation('es', es);
  translate.use('es');
}

/** The parameters in the address of a page, as they are by the time it asks. */
export const provideAddress = (parameters: () => Params): Provider => ({
  provide: ActivatedRoute,
  useValue: {
    get snapshot() {
      return { paramMap: convertToParamMap(parameters()) };
    },
  },
});
