import { TestBed } from '@angular/core/testing';
import { render, texts, typeInto } from '../../../../../testing/screen';
import { GenericInputComponent } from './generic-input.component';
import type { InputKind } from './single-line.directive';
import { NumberInputComponent } from './number-input.component';

describe('Single-line field', () => {
  const emittedValues: string[] = [];

  function createField(type: InputKind, data = '') {
    emittedValues.length = 0;
    const fixture = TestBed.createComponent(GenericInputComponent);
    const element = fixture.nativeElement as HTMLElement;
    const field = element.querySelector('input')!;
    const bind = (value: string) => {
      fixture.componentRef.setInput('data', value);
      fixture.detectChanges();
    };
    fixture.componentRef.setInput('type', type);
    fixture.componentInstance.data.subscribe((value) => emittedValues.push(value ?? ''));
    bind(data);
    return {
      bind,
      field,
      get errors() {
        return texts(element, 'em');
      },
    };
  }

  it.each<[InputKind, typed: string, told: string[], errors: string[]]>([
    ['email', 'ana@bar.es', ['ana@bar.es'], []],
    ['email', 'ana@bar', [], ['Email incorrecto']],
    ['email', '', [''], []],
    ['emailRequired', ' ana@bar.es ', ['ana@bar.es'], []],
    ['emailRequired', ' ', [''], ['Campo obligatorio']],
    ['lastname', '', [''], ['Campo obligatorio']],
    ["'number'", '3.5', ['3.5'], []],
    ["'number'", '3,5', [], ['Número incorrecto']],
    ["'number'", '', [], ['Número incorrecto']],
    ['number', '3,05', ['3.05'], []],
    ['number', '1.234,5', ['1234.5'], []],
    ['number', '6.000', ['6000'], []],
    ['number', '1.234.567', ['1234567'], []],
    ['number', '1.234.567,89', ['1234567.89'], []],
    ['number', '1.34.567', ['134567'], []],
    ['number', '.234.567', ['234567'], []],
    ['number', '1.5.', [], []],
    ['number', '0.125.', [], []],
    ['number', ' 1 000 ', ['1000'], []],
    ['number', '1.234,50 €', ['1234.50'], []],
    ['number', '12,5 %', ['12.5'], []],
    ['number', '', [''], []],
    ['text', 'ana@', ['ana@'], []],
  ])(
    'of the type %s, with the typed text "%s", emits %j and shows the errors %j',
    (kind, text, expected, errors) => {
      const input = createField(kind, '1');
      typeInto(input.field, text);
      expect(emittedValues).toEqual(expected);
      expect(input.errors).toEqual(errors);
    },
  );

  it('keeps the text as the user has typed it, such as "3,0", although the screen receives the number 3', () => {
    const fixture = render(NumberInputComponent, { data: 3.5 });
    const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
    expect(field.value).toBe('3,5');
    const cases: [string, string, number | null][] = [
      ['3', '3', 3],
      ['3,', '3,', 3],
      ['3,0', '3,0', 3],
      ['3,05', '3,05', 3.05],
      ['3,05x', '3,05', 3.05],
      ['0', '0', 0],
      ['-', '-', null],
      ['', '', null],
    ];
    for (const [text, shownText, value] of cases) {
      typeInto(field, text);
      expect([field.value, fixture.componentInstance.data()]).toEqual([shownText, value]);
    }
    fixture.componentRef.setInput('data', 37.3408 * 100);
    fixture.detectChanges();
    expect(field.value).toBe('3734,08');

    for (const [text, value] of ['12.', '12.0', '12.000', '12.000.'].map((text, index) => [
      text,
      [12, 12, 12_000, 12_000][index],
    ])) {
      typeInto(field, text as string);
      expect([field.value, fixture.componentInstance.data()]).toEqual([text, value]);
    }
    field.dispatchEvent(new Event('blur'));
    fixture.detectChanges();
    expect(field.value).toBe('12000');
  });

  it('lets the user change single digits of "1.234,50", and keeps the cursor at its place', () => {
    const { field } = createField('number');
    document.body.append(field);
    typeInto(field, '1.234,50');
    // Each step is the text after a key of the keyboard, with the cursor as "|".
    for (const [typed, shown, value] of [
      ['1.2|4,50', '12|4,50', '124.50'],
      ['1|4,50', '1|4,50', '14.50'],
      ['17|4,50', '17|4,50', '174.50'],
      ['17x|4,50', '17|4,50', '174.50'],
      ['178|4,50', '178|4,50', '1784.50'],
      // The user has selected the whole number, and then typed a character that is not part of a number.
      ['%|', '1784,50|', '1784.50'],
    ]) {
      const cursor = typed.indexOf('|');
      field.value = typed.replace('|', '');
      field.setSelectionRange(cursor, cursor);
      field.dispatchEvent(new Event('input'));
      const { selectionStart } = field;
      expect(`${field.value.slice(0, selectionStart!)}|${field.value.slice(selectionStart!)}`).toBe(
        shown,
      );
      expect(emittedValues.at(-1)).toBe(value);
    }
  });

  it('selects the whole number on the first tap, and only places the cursor on the second one', async () => {
    /**
     * Simulates a tap on an iPad, which places the cursor after the click event. Returns the selected text.
     */
    const tapAt = async (field: HTMLInputElement, position: number) => {
      field.click();
      field.setSelectionRange(position, position);
      await new Promise((resolve) => setTimeout(resolve));
      return field.value.slice(field.selectionStart!, field.selectionEnd!);
    };
    const selectedAfterTaps = async (type: InputKind) => {
      const { field } = createField(type, '1500');
      document.body.append(field);
      field.focus();
      return [await tapAt(field, 4), await tapAt(field, 1)];
    };
    expect(await selectedAfterTaps('number')).toEqual(['1500', '']);
    expect(await selectedAfterTaps('text')).toEqual(['', '']);

    // After the user has typed something, a tap no longer selects the number, but only places the cursor.
    const { field } = createField('number', '1500');
    document.body.append(field);
    field.focus();
    typeInto(field, '4');
    expect(await tapAt(field, 1)).toBe('');
  });

  it('for whole numbers, ignores typed decimals, and removes them when the user leaves the field', () => {
    const fixture = render(NumberInputComponent, { data: null, isInteger: true });
    const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
    typeInto(field, '2,75');
    expect([field.value, fixture.componentInstance.data()]).toEqual(['2,75', 2]);
    field.dispatchEvent(new Event('blur'));
    fixture.detectChanges();
    expect(field.value).toBe('2');
  });

  it('replaces an invalid text when the screen sets another value', () => {
    const input = createField('email', 'ana@bar.es');
    typeInto(input.field, 'ana@');
    input.bind('');
    expect(input.field.value).toBe('');
    expect(input.errors).toEqual([]);
  });
});
