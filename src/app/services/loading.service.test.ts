import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import { LoadingService } from './loading.service';

it('leaves no indicator on screen, whatever the order of showing and closing', async () => {
  const open = new Set<string>();
  const create = async ({ message }: { message: string }) => ({
    present: async () => open.add(message),
    dismiss: async () => open.delete(message),
  });
  TestBed.configureTestingModule({
    providers: [{ provide: LoadingController, useValue: { create } }],
  });
  const loading = TestBed.inject(LoadingService);

  await loading.dismiss();
  void loading.show('Guardando...');
  await loading.dismiss();
  expect([...open]).toEqual([]);

  const work = loading.during('Enviando...', () =>
    loading.during('Descargando...', async () => {
      expect([...open]).toEqual(['Enviando...', 'Descargando...']);
      throw new Error('No');
    }),
  );
  await expect(work).rejects.toThrow('No');
  expect([...open]).toEqual([]);
});
