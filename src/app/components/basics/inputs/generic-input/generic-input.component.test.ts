import { TestBed } from '@angular/core/testing';
import { render, texts, typeInto } from '../../../../../testing/screen';
import { GenericInputComponent } from './generic-input.component';
import type { InputKind } from './line.directive';
import { NumberInputComponent } from './number-input.component';

describe('a field of one line', () => {
  const told: string[] = [];

  function make(type: InputKind, data = '') {
    told.length = 0;
    const fixture = TestBed.createComponent(GenericInputComponent);
    const element = fixture.nativeElement as HTMLElement;
    const field = element.querySelector('input')!;
    const bind = (value: string) => {
      fixture.componentRef.setInput('data', value);
      fixture.detectChanges();
    };
    fixture.componentRef.setInput('type', type);
    fixture.componentInstance.data.subscribe((value) => told.push(value ?? ''));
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
    ['number', '', [''], []],
    ['text', 'ana@', ['ana@'], []],
  ])('%s: "%s"', (kind, typed, expected, errors) => {
    const input = make(kind, '1');
    typeInto(input.field, typed);
    expect(told).toEqual(expected);
    expect(input.errors).toEqual(errors);
  });

  it('keeps what is typed while the screen has it as a number', () => {
    const fixture = render(NumberInputComponent, { data: 3.5 });
    const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
    expect(field.value).toBe('3,5');
    const typed: [string, string, number | null][] = [
      ['3', '3', 3],
      ['3,', '3,', 3],
      ['3,0', '3,0', 3],
      ['3,05', '3,05', 3.05],
      ['3,05x', '3,05', 3.05],
      ['0', '0', 0],
      ['-', '-', null],
      ['', '', null],
    ];
    for (const [text, shown, value] of typed) {
      typeInto(field, text);
      expect([field.value, fixture.componentInstance.data()]).toEqual([shown, value]);
    }
    fixture.componentRef.setInput('data', 37.3408 * 100);
    fixture.detectChanges();
    expect(field.value).toBe('3734,08');

    for (const [text, value] of ['12.', '12.0', '12.000', '12.000.'].map((text, at) => [
      text,
      [12, 12, 12_000, 12_000][at],
    ])) {
      typeInto(field, text as string);
      expect([field.value, fixture.componentInstance.data()]).toEqual([text, value]);
    }
    field.dispatchEvent(new Event('blur'));
    fixture.detectChanges();
    expect(field.value).toBe('12000');
  });

  it('is selected when a number is to be typed, until the user puts the cursor somewhere', async () => {
    /** As on an iPad, which places the cursor after the click. */
    const tapAt = async (field: HTMLInputElement, place: number) => {
      field.click();
      field.setSelectionRange(place, place);
      await new Promise((resolve) => setTimeout(resolve));
      return field.value.slice(field.selectionStart!, field.selectionEnd!);
    };
    const selected = async (type: InputKind) => {
      const { field } = make(type, '1500');
      document.body.append(field);
      field.focus();
      return [await tapAt(field, 4), await tapAt(field, 1)];
    };
    expect(await selected('number')).toEqual(['1500', '']);
    expect(await selected('text')).toEqual(['', '']);

    // What was typed since goes on where the cursor is put.
    const { field } = make('number', '1500');
    document.body.append(field);
    field.focus();
    typeInto(field, '4');
    expect(await tapAt(field, 1)).toBe('');
  });

  it('shows that only the whole part of a count is taken, once it is left', () => {
    const fixture = render(NumberInputComponent, { data: null, isWhole: true });
    const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
    typeInto(field, '2,75');
    expect([field.value, fixture.componentInstance.data()]).toEqual(['2,75', 2]);
    field.dispatchEvent(new Event('blur'));
    fixture.detectChanges();
    expect(field.value).toBe('2');
  });

  it('forgets a refused text when the screen writes another', () => {
    const input = make('email', 'ana@bar.es');
    typeInto(input.field, 'ana@');
    input.bind('');
    expect(input.field.value).toBe('');
    expect(input.errors).toEqual([]);
  });
});
