import { expect, it } from 'vitest';
import { inOtherForm, withoutUnknownField } from './other-forms';

it('With OTHER_FORMS, responses have null instead of empty values, and a further field that is ignored in requests', () => {
  const response = { mensaje: '', lista: [], rutas: [{ id: 'a', horas: 0 }] };
  const { ultimaLectura, ...fields } = inOtherForm('getRutasPdv', response) as typeof response & {
    ultimaLectura: string;
  };
  expect(fields).toEqual({
    mensaje: null,
    lista: null,
    rutas: [{ id: 'a', horas: 0, ultimaLectura }],
  });
  expect(Object.keys(fields)).toEqual(['rutas', 'lista', 'mensaje']);
  expect(JSON.parse(JSON.stringify(fields), withoutUnknownField)).toEqual({
    mensaje: null,
    lista: null,
    rutas: response.rutas,
  });
  const encodedTwice = inOtherForm('getCompVisita', JSON.stringify(response)) as string;
  expect(JSON.parse(encodedTwice)).toMatchObject({ mensaje: null });
});
