import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import { LoadingService } from './loading.service';

it('shows one indicator with the latest text, and leaves none on screen', async () => {
  const open = new Set<{ message: string }>();
  const create = async ({ message }: { message: string }) => {
    const overlay = {
      message,
      present: async () => open.add(overlay),
      dismiss: async () => open.delete(overlay),
    };
    return overlay;
  };
  const texts = () => [...open].map(({ message }) => message);
  TestBed.configureTestingModule({
    providers: [{ provide: LoadingController, useValue: { create } }],
  });
  const loading = TestBed.inject(LoadingService);

  const work = loading.during('Enviando...', async () => {
    await loading.during('Descargando...', async () => expect(texts()).toEqual(['Descargando...']));
    expect(texts()).toEqual(['Enviando...']);
    throw new Error('No');
  });
  await expect(work).rejects.toThrow('No');
  expect(texts()).toEqual([]);
});
